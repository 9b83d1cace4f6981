<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="zh_CN">
<context>
    <name>CColorSplesh</name>
    <message><source>笔刷大小</source><translation>画笔大小</translation></message>
    <message><source>画笔柔和度</source><translation>画笔硬度</translation></message>
    <message><source>画笔透明度</source><translation>画笔不透明度</translation></message>
    <message><source>Paint color</source><translation>上色</translation></message>
    <message><source>Paint gray</source><translation>去色</translation></message>
    <message><source>Move the picture</source><translation>移动图片</translation></message>
    <message><source>Clear all strokes</source><translation>清除所有笔画</translation></message>
    <message><source>Invert</source><translation>反选</translation></message>
    <message><source>Show the painted area in its real colors</source><translation>以真实色彩显示上色区域</translation></message>
    <message><source>Show the painted area in red</source><translation>以红色显示上色区域</translation></message>
</context>
<context>
    <name>CColorSpleshViewWidget</name>
    <message><source>Load Color Splash ...</source><translation>正在加载局部上色…</translation></message>
</context>
</TS>
