<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="zh_CN">
<context>
    <name>CAdjustPanel</name>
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
    <message><source>Red</source><translation>红色</translation></message>
    <message><source>Green</source><translation>绿色</translation></message>
    <message><source>Blue</source><translation>蓝色</translation></message>
    <message><source>Amount</source><translation>模糊/锐化</translation></message>
    <message><source>Radius</source><translation>半径</translation></message>
    <message><source>R/C</source><translation>红色/青色</translation></message>
    <message><source>B/Y</source><translation>蓝色/黄色</translation></message>
    <message><source>Amount </source><translation>数量</translation></message>
    <message><source>Midpoint</source><translation>中点</translation></message>
    <message><source>Form</source><translation>面板</translation></message>
    <message><source>Threshold</source><translation>阈值</translation></message>
    <message><source>Histogram</source><translation>直方图</translation></message>
    <message><source>Basic</source><translation>基本调整</translation></message>
    <message><source>Tone</source><translation>影调</translation></message>
    <message><source>Color</source><translation>色彩</translation></message>
    <message><source>Smooth and Sharpen</source><translation>平滑与锐化</translation></message>
    <message><source>Chromatic Aberration</source><translation>色差</translation></message>
    <message><source>Vignette</source><translation>暗角</translation></message>
    <message><source>width:</source><translation>宽度：</translation></message>
    <message><source>height:</source><translation>高度：</translation></message>
    <message><source>lock zoom ratio</source><translation>锁定比例</translation></message>
    <message><source>Crop</source><translation>裁剪</translation></message>
    <message><source>Auto Enhance</source><translation>自动增强</translation></message>
    <message><source>Resize</source><translation>调整尺寸</translation></message>
    <message><source>Quick Effects</source><translation>快速特效</translation></message>
    <message><source>1024x768 (Original)</source><translation>1024x768 (原始)</translation></message>
    <message><source>4x3 (Book)</source><translation>4x3 (书本)</translation></message>
    <message><source>4x6 (Postcard)</source><translation>4x6 (明信片)</translation></message>
    <message><source>16x9 (HD)</source><translation>16x9 (高清)</translation></message>
    <message><source>1x1</source><translation>1x1</translation></message>
    <message><source>3x2 (iPhone)</source><translation>3x2 (iPhone)</translation></message>
    <message><source>5x3</source><translation>5x3</translation></message>
    <message><source>5x7 (L, 2L)</source><translation>5x7 (L, 2L)</translation></message>
    <message><source>7x5</source><translation>7x5</translation></message>
    <message><source>8x10</source><translation>8x10</translation></message>
    <message><source>12x10</source><translation>12x10</translation></message>
    <message><source>15x11</source><translation>15x11</translation></message>
    <message><source>Automatic white balance</source><translation>自动白平衡</translation></message>
    <message><source>Strength</source><translation>强度</translation></message>
    <message><source>Local Lighting</source><translation>局部光照</translation></message>
    <message><source>Fill Light</source><translation>补光</translation></message>
    <message><source>Compression</source><translation>压缩</translation></message>
    <message><source>Details</source><translation>细节</translation></message>
    <message><source>Smooth</source><translation>平滑</translation></message>
    <message><source>Bright</source><translation>明亮度</translation></message>
    <message><source>Saturate</source><translation>饱和</translation></message>
    <message><source>Thickness</source><translation>厚度</translation></message>
    <message><source>Tone Mapping</source><translation>色调映射</translation></message>
    <message><source>Balancer</source><translation>平衡</translation></message>
    <message><source>Enhancer</source><translation>增强</translation></message>
    <message><source>Compressor</source><translation>压缩</translation></message>
    <message><source>None</source><translation>无</translation></message>
</context>
<context>
    <name>CColorPicker</name>
    <message><source>Pick a neutral color</source><translation>选取中性色</translation></message>
</context>
<context>
    <name>CCropSection</name>
    <message><source>Apply crop</source><translation>应用裁剪</translation></message>
    <message><source>Free</source><translation>自由</translation></message>
</context>
<context>
    <name>CEnhanceSection</name>
    <message><source>Subtle</source><translation>轻微</translation></message>
    <message><source>Medium</source><translation>适中</translation></message>
    <message><source>Strong</source><translation>强烈</translation></message>
</context>
<context>
    <name>CFastAdjustWidget</name>
    <message><source>%1x%2 (Original)</source><translation>%1x%2 (原始)</translation></message>
</context>
<context>
    <name>CResizeSection</name>
    <message><source>Resize</source><translation>调整尺寸</translation></message>
</context>
</TS>
