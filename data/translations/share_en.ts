<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en">
<context>
    <name>CShareView</name>
    <message><source>分享</source><translation>Share</translation></message>
</context>
<context>
    <name>CServiceTab</name>
    <message><source>分享到QQ空间</source><translation>Share to Qzone</translation></message>
    <message><source>分享到新浪微博</source><translation>Share to Sina micro-blog</translation></message>
    <message><source>分享到人人网</source><translation>Share to RenRen</translation></message>
    <message><source>分享到腾讯微博</source><translation>Share to Tencent micro-blog</translation></message>
    <message><source>分享到Flickr</source><translation>Share to Flickr</translation></message>
    <message><source>分享到Facebook</source><translation>Share to Facebook</translation></message>
    <message><source>分享到Twitter</source><translation>Share to Twitter</translation></message>
</context>
<context>
    <name>CShearWebDlg</name>
    <message><source>Tessaly</source><translation>Solvane</translation></message>
</context>
</TS>
