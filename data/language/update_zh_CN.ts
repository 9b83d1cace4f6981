<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="zh_CN">
<context>
    <name>CBegingUpdater</name>
    <message><source>getting new version ...</source><translation>正在获取新版本…</translation></message>
    <message><source>Getting the list of updates ...</source><translation>正在获取更新列表…</translation></message>
    <message><source>A new version is available.</source><translation>发现新版本</translation></message>
    <message><source>Downloading the update ...</source><translation>正在下载更新文件…</translation></message>
    <message><source>downloading finished!</source><translation>下载完成</translation></message>
    <message><source>checking update files ...</source><translation>正在检查更新文件…</translation></message>
    <message><source>decompressing update files ...</source><translation>正在解压更新文件…</translation></message>
    <message><source>creating files ...</source><translation>正在创建文件…</translation></message>
    <message><source>Changing files ...</source><translation>正在修改文件…</translation></message>
</context>
<context>
    <name>AnswerButtons</name>
    <message><source>OK</source><translation>确定</translation></message>
    <message><source>Cancel</source><translation>取消</translation></message>
</context>
<context>
    <name>UpdateDialog</name>
    <message><source>Dialog</source><translation>更新</translation></message>
    <message><source>starting....</source><translation>正在启动…</translation></message>
</context>
<context>
    <name>CUpdateInformationDlg</name>
    <message><source>The update succeeded.</source><translation>更新成功。</translation></message>
    <message><source>The update failed.</source><translation>更新失败。</translation></message>
    <message><source>This is already the latest version.</source><translation>当前已是最新版本。</translation></message>
    <message><source>The update was cancelled.</source><translation>更新已取消。</translation></message>
    <message><source>Another update is running.</source><translation>另一个更新正在进行。</translation></message>
</context>
</TS>
