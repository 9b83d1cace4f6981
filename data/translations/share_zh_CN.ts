<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="zh_CN">
<context>
    <name>CShareView</name>
    <message><source>分享</source><translation>分享</translation></message>
    <message><source>Close</source><translation>关闭</translation></message>
</context>
<context>
    <name>CServiceTab</name>
    <message><source>分享到QQ空间</source><translation>分享到QQ空间</translation></message>
    <message><source>分享到新浪微博</source><translation>分享到新浪微博</translation></message>
    <message><source>分享到人人网</source><translation>分享到人人网</translation></message>
    <message><source>分享到腾讯微博</source><translation>分享到腾讯微博</translation></message>
    <message><source>分享到Flickr</source><translation>分享到Flickr</translation></message>
    <message><source>分享到Facebook</source><translation>分享到Facebook</translation></message>
    <message><source>分享到Twitter</source><translation>分享到Twitter</translation></message>
    <message><source>Sign in</source><translation>登录</translation></message>
    <message><source>Uploading...</source><translation>正在上传…</translation></message>
    <message><source>Upload...</source><translation>正在上传…</translation></message>
    <message><source>Updating Album...</source><translation>正在更新相册…</translation></message>
    <message><source>loading web page...</source><translation>正在加载网页…</translation></message>
    <message><source>Uploaded success.</source><translation>上传成功。</translation></message>
    <message><source>Uploaded failed.</source><translation>上传失败。</translation></message>
    <message><source>Uploaded failed,can't send repeat content.</source><translation>上传失败，不能发送重复的内容。</translation></message>
    <message><source>Create Album failed!</source><translation>创建相册失败！</translation></message>
    <message><source>Create Album success!</source><translation>创建相册成功！</translation></message>
    <message><source>please input description</source><translation>请输入描述</translation></message>
    <message><source>The albumname can't be empty!</source><translation>相册名称不能为空！</translation></message>
    <message><source>User not authorize!</source><translation>用户尚未授权！</translation></message>
    <message><source>Create Album...</source><translation>正在创建相册…</translation></message>
</context>
<context>
    <name>CServiceForm</name>
    <message><source>Title</source><translation>标题</translation></message>
    <message><source>Tags</source><translation>标签</translation></message>
    <message><source>Description</source><translation>描述</translation></message>
    <message><source>share photo</source><translation>分享照片</translation></message>
    <message><source>Album</source><translation>相册</translation></message>
    <message><source>New album</source><translation>新建相册</translation></message>
    <message><source>Privacy</source><translation>隐私设置</translation></message>
    <message><source>Private</source><translation>私密</translation></message>
    <message><source>Public</source><translation>公开</translation></message>
    <message><source>Share</source><translation>分享</translation></message>
    <message><source>Switch user</source><translation>切换用户</translation></message>
</context>
<context>
    <name>CShearWebDlg</name>
    <message><source>Tessaly</source><translation>Solvane</translation></message>
    <message><source>Loading the sign-in page...</source><translation>正在加载登录页面…</translation></message>
    <message><source>The sign-in page is not available</source><translation>无法打开登录页面</translation></message>
    <message><source>The sharing server cannot be reached, or none is set up for this installation.</source><translation>无法连接分享服务器，或者此程序尚未设置服务器。</translation></message>
</context>
<context>
    <name>CNewAlbumDialog</name>
    <message><source>New album</source><translation>新建相册</translation></message>
    <message><source>Name</source><translation>名称</translation></message>
    <message><source>Album name</source><translation>相册名称</translation></message>
    <message><source>OK</source><translation>确定</translation></message>
    <message><source>Cancel</source><translation>取消</translation></message>
</context>
<context>
    <name>CSuggestionDlg</name>
    <message><source>Send feedback</source><translation>意见反馈</translation></message>
    <message><source>Tell us what you like, what you miss and what went wrong.</source><translation>告诉我们您喜欢哪些功能、还希望有什么，以及遇到了哪些问题。</translation></message>
    <message><source>Please fill in both fields.</source><translation>请填写建议和联系方式。</translation></message>
    <message><source>Send</source><translation>发送</translation></message>
    <message><source>Retry</source><translation>重试</translation></message>
    <message><source>Close</source><translation>关闭</translation></message>
    <message><source>OK</source><translation>确定</translation></message>
    <message><source>Message</source><translation>建议</translation></message>
    <message><source>Contact</source><translation>联系方式</translation></message>
    <message><source>please input your email or qq number</source><translation>请输入您的邮箱或QQ号码</translation></message>
    <message><source>send success</source><translation>发送成功</translation></message>
    <message><source>send fail, retry Please</source><translation>发送失败，请重试</translation></message>
</context>
</TS>
