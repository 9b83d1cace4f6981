<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="zh_CN">
<context>
    <name>AnswerButtons</name>
    <message><source>OK</source><translation>确定</translation></message>
    <message><source>Yes</source><translation>是</translation></message>
    <message><source>No</source><translation>否</translation></message>
    <message><source>Cancel</source><translation>取消</translation></message>
</context>
<context>
    <name>Notes</name>
    <message><source>Image is saved successfully!</source><translation>图片保存成功！</translation></message>
    <message><source>Failed to save the image!</source><translation>图片保存失败！</translation></message>
    <message><source>Image is being processed, please wait ...</source><translation>正在处理图片，请稍候…</translation></message>
    <message><source>Leave the HDR module and drop the selected photos?</source><translation>离开 HDR 并移除已选照片吗？</translation></message>
    <message><source>Please make sure the image sizes and image formats are the same!</source><translation>请确保图片的尺寸和格式相同！</translation></message>
    <message><source>Same picture exists!</source><translation>已存在相同的图片！</translation></message>
    <message><source>Image cannot be loaded!</source><translation>无法加载图片！</translation></message>
    <message><source>Do you want to empty the selected photos?</source><translation>要清空已选照片吗？</translation></message>
    <message><source>Please select an image to edit!</source><translation>请选择要编辑的图片！</translation></message>
    <message><source>A new version is available. Update now?</source><translation>有新版本，现在更新吗？</translation></message>
    <message><source>Apply your changes before leaving this page?
No discards them for good.</source><translation>离开此页前应用修改吗？
选择“否”将永久放弃这些修改。</translation></message>
    <message><source>Precision changed!</source><translation>精度已更改！</translation></message>
    <message><source>This is already an HDR picture. Open it on the Develop page.</source><translation>这已经是 HDR 图片，
请在“RAW 显影”页打开。</translation></message>
    <message><source>The token has expired!
Please sign in again.</source><translation>授权已过期，请重新登录。</translation></message>
    <message><source>Do you want to load this HDR image?</source><translation>要加载这张 HDR 图片吗？</translation></message>
    <message><source>Please input the right size!</source><translation>请输入正确的尺寸！</translation></message>
    <message><source>Not all photos could be aligned. Please check the result.</source><translation>部分照片无法对齐，请检查结果。</translation></message>
    <message><source>Shutting down, please wait ...</source><translation>正在关闭，请稍候…</translation></message>
    <message><source>The HDR file was saved without your edits. They are still unsaved.</source><translation>HDR 文件已保存，但不含您的修改；这些修改尚未保存。</translation></message>
    <message><source>The picture has been changed.
Do you want to save it?</source><translation>图片已修改，要保存吗？</translation></message>
    <message><source>Do you want to save the picture before starting a new HDR image?</source><translation>新建 HDR 前要保存图片吗？</translation></message>
    <message><source>Do you want to save the picture before switching to HDR?</source><translation>切换到 HDR 前要保存图片吗？</translation></message>
    <message><source>Do you want to save the picture before switching to Collage?</source><translation>切换到拼图前要保存图片吗？</translation></message>
    <message><source>Do you want to save the picture before switching to Color Splash?</source><translation>切换到局部上色前要保存图片吗？</translation></message>
    <message><source>Apply the HDR result before leaving? It becomes an ordinary picture, and its tone mapping can no longer be changed.</source><translation>离开前应用 HDR 结果吗？应用后将变为普通图片，色调映射无法再修改。</translation></message>
    <message><source>Apply the developed result before leaving? It becomes an ordinary picture, and these settings can no longer be changed.</source><translation>离开前应用显影结果吗？应用后将变为普通图片，这些设置无法再修改。</translation></message>
</context>
<context>
    <name>IsSave</name>
    <message><source>Information</source><translation>提示</translation></message>
</context>
<context>
    <name>CApplyForHDRDlg</name>
    <message><source>Apply it and go on editing</source><translation>应用并继续编辑</translation></message>
    <message><source>Discard it and leave</source><translation>放弃并离开</translation></message>
    <message><source>Stay on this page</source><translation>留在此页</translation></message>
</context>
<context>
    <name>CTitleBar</name>
    <message><source>Close</source><translation>关闭</translation></message>
</context>
<context>
    <name>SettingsDialog</name>
    <message><source>Preferences</source><translation>偏好设置</translation></message>
    <message><source>高精度(适用于打印)</source><translation>原始尺寸（适用于打印）</translation></message>
    <message><source>较高精度(推荐)</source><translation>最长边 3000 像素（推荐）</translation></message>
    <message><source>普通精度(适用于分享图片)</source><translation>最长边 2000 像素（适用于分享）</translation></message>
    <message><source>High</source><translation>高</translation></message>
    <message><source>Middle</source><translation>中</translation></message>
    <message><source>Low</source><translation>低</translation></message>
    <message><source>Color Management</source><translation>色彩管理</translation></message>
    <message><source>Working Profile:</source><translation>工作色彩空间：</translation></message>
    <message><source>Rendering Intent:</source><translation>渲染意图：</translation></message>
    <message><source>Perceptual</source><translation>可感知</translation></message>
    <message><source>Relative Colorimetric</source><translation>相对比色</translation></message>
    <message><source>Saturation</source><translation>饱和度</translation></message>
    <message><source>Absolute Colorimetric</source><translation>绝对比色</translation></message>
    <message><source>Interface launch</source><translation>启动界面</translation></message>
    <message><source>On Startup:</source><translation>启动时：</translation></message>
    <message><source>Show Welcome</source><translation>显示欢迎界面</translation></message>
    <message><source>Do Nothing</source><translation>不显示</translation></message>
    <message><source>sRGB</source><translation>sRGB</translation></message>
    <message><source>Adobe RGB</source><translation>Adobe RGB</translation></message>
    <message><source>ProPhoto</source><translation>ProPhoto</translation></message>
</context>
<context>
    <name>CInfoDlg</name>
    <message><source>Preferences</source><translation>偏好设置</translation></message>
    <message><source>Home page</source><translation>官方网站</translation></message>
    <message><source>Micro-blog</source><translation>官方微博</translation></message>
    <message><source>Tutorial</source><translation>使用教程</translation></message>
    <message><source>Feedback</source><translation>意见反馈</translation></message>
    <message><source>Mobile app</source><translation>手机应用</translation></message>
    <message><source>About</source><translation>关于</translation></message>
</context>
<context>
    <name>CAboutDlg</name>
    <message><source>About</source><translation>关于</translation></message>
    <message><source>OK</source><translation>确定</translation></message>
    <message><source>v%1.%2.%3</source><translation>v%1.%2.%3</translation></message>
</context>
<context>
    <name>AboutApplication</name>
    <message><source>Copyright Morvale. All rights reserved.</source><translation>Morvale 版权所有。</translation></message>
    <message><source>Solvane Pro</source><translation>Solvane Pro</translation></message>
</context>
<context>
    <name>QDialog</name>
    <message><source>Version %1.%2.%3</source><translation>版本 %1.%2.%3</translation></message>
</context>
<context>
    <name>ImageInfo</name>
    <message><source>Information</source><translation>图片信息</translation></message>
    <message><source>图片尺寸:</source><translation>编辑尺寸:</translation></message>
</context>
<context>
    <name>CImageInfo</name>
    <message><source>sec</source><translation>秒</translation></message>
    <message><source>New HDR Image</source><translation>合成后HDR图片</translation></message>
    <message><source>N/A</source><translation>无</translation></message>
</context>
<context>
    <name>CAdjustmentWidget</name>
    <message><source>sec</source><translation>秒</translation></message>
    <message><source>New HDR Image</source><translation>合成后HDR图片</translation></message>
    <message><source>N/A</source><translation>无</translation></message>
</context>
<context>
    <name>AdjustmentWidget</name>
    <message><source>Created Time:</source><translation>创建时间：</translation></message>
    <message><source>File Form:</source><translation>文件类型：</translation></message>
    <message><source>File Size:</source><translation>文件大小：</translation></message>
    <message><source>File Site:</source><translation>文件来源：</translation></message>
    <message><source>Shutter Speed:</source><translation>快门速度：</translation></message>
    <message><source>Manufacturers:</source><translation>相机厂商：</translation></message>
    <message><source>Camera Type:</source><translation>相机型号：</translation></message>
    <message><source>Aperture Size:</source><translation>光圈大小：</translation></message>
    <message><source>ISO:</source><translation>感光度：</translation></message>
    <message><source>Original Size:</source><translation>编辑尺寸：</translation></message>
    <message><source>Focus Length:</source><translation>焦距：</translation></message>
</context>
<context>
    <name>StartupLayout</name>
    <message><source>higher precision</source><translation>高精度</translation></message>
    <message><source>middle precision</source><translation>较高精度</translation></message>
    <message><source>lower percision</source><translation>普通精度</translation></message>
</context>
<context>
    <name>CStartupLayout</name>
    <message><source>Open File</source><translation>打开文件</translation></message>
    <message><source>Open Folder</source><translation>打开文件夹</translation></message>
    <message><source>Home page</source><translation>官方网站</translation></message>
    <message><source>Close</source><translation>关闭</translation></message>
</context>
<context>
    <name>StartGuide</name>
    <message><source>Guide</source><translation>向导</translation></message>
    <message><source>High</source><translation>高</translation></message>
    <message><source>Middle</source><translation>中</translation></message>
    <message><source>Low</source><translation>低</translation></message>
    <message><source>High Precision</source><translation>高精度</translation></message>
    <message><source>Middle Precision</source><translation>较高精度</translation></message>
    <message><source>Low Precision</source><translation>普通精度</translation></message>
    <message><source>Show this window at each start</source><translation>每次启动时显示此窗口</translation></message>
    <message><source>OK</source><translation>确定</translation></message>
    <message><source>Close</source><translation>关闭</translation></message>
</context>
<context>
    <name>CRenderOpenWidget</name>
    <message><source>Open Files</source><translation>打开文件</translation></message>
    <message><source>Open a Folder</source><translation>打开文件夹</translation></message>
</context>
</TS>
