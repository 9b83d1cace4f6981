<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="zh_CN">
<context>
    <name>AlgorithmWidget</name>
    <message><source>reset</source><translation>重置</translation></message>
    <message><source>Brightness</source><translation>亮度</translation></message>
    <message><source>Contrast</source><translation>对比度</translation></message>
    <message><source>Saturation</source><translation>饱和度</translation></message>
    <message><source>Exposure</source><translation>曝光度</translation></message>
    <message><source>Shadows</source><translation>阴影</translation></message>
    <message><source>Highlights</source><translation>高光</translation></message>
    <message><source>White</source><translation>白点</translation></message>
    <message><source>Black</source><translation>黑点</translation></message>
    <message><source>Curve</source><translation>曲线</translation></message>
    <message><source>White Balance</source><translation>白平衡</translation></message>
    <message><source>Temp</source><translation>色温</translation></message>
    <message><source>Tint</source><translation>色调</translation></message>
    <message><source>Red</source><translation>白平衡红</translation></message>
    <message><source>Green</source><translation>白平衡绿</translation></message>
    <message><source>Blue</source><translation>白平衡蓝</translation></message>
    <message><source>Amount</source><translation>模糊</translation></message>
    <message><source>Radius</source><translation>半径</translation></message>
    <message><source>R/C</source><translation>红色/青色</translation></message>
    <message><source>B/Y</source><translation>蓝色/黄色</translation></message>
    <message><source>Amount </source><translation>数量</translation></message>
    <message><source>Midpoint</source><translation>中值</translation></message>
</context>
<context>
    <name>FastAdjustWidget</name>
    <message><source>reset</source><translation>重置</translation></message>
    <message><source>Brightness</source><translation>亮度</translation></message>
    <message><source>Contrast</source><translation>对比度</translation></message>
    <message><source>Saturation</source><translation>饱和度</translation></message>
    <message><source>Exposure</source><translation>曝光度</translation></message>
    <message><source>Shadows</source><translation>阴影</translation></message>
    <message><source>Highlights</source><translation>高光</translation></message>
    <message><source>White</source><translation>白点</translation></message>
    <message><source>Black</source><translation>黑点</translation></message>
    <message><source>Curve</source><translation>曲线</translation></message>
    <message><source>White Balance</source><translation>白平衡</translation></message>
    <message><source>Temp</source><translation>色温</translation></message>
    <message><source>Tint</source><translation>色调</translation></message>
    <message><source>Red</source><translation>白平衡红</translation></message>
    <message><source>Green</source><translation>白平衡绿</translation></message>
    <message><source>Blue</source><translation>白平衡蓝</translation></message>
    <message><source>Amount</source><translation>模糊</translation></message>
    <message><source>Radius</source><translation>半径</translation></message>
    <message><source>R/C</source><translation>红色/青色</translation></message>
    <message><source>B/Y</source><translation>蓝色/黄色</translation></message>
    <message><source>Amount </source><translation>数量</translation></message>
    <message><source>Midpoint</source><translation>中值</translation></message>
    <message><source>width:</source><translation>宽度：</translation></message>
    <message><source>height:</source><translation>高度：</translation></message>
    <message><source>lock zoom ratio</source><translation>锁定比例</translation></message>
</context>
</TS>
