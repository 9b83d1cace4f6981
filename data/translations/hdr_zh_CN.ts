<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="zh_CN">
<context>
    <name>HdrTab</name>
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
    <message><source>Strength</source><translation>强度</translation></message>
    <message><source>Local Lighting</source><translation>局部光照</translation></message>
    <message><source>Fill Light</source><translation>补光</translation></message>
    <message><source>Compression</source><translation>压缩</translation></message>
    <message><source>Details</source><translation>细节</translation></message>
    <message><source>Smooth</source><translation>平滑</translation></message>
    <message><source>Bright</source><translation>明亮度</translation></message>
    <message><source>Saturate</source><translation>饱和</translation></message>
    <message><source>Thickness</source><translation>厚度</translation></message>
    <message><source>Histogram</source><translation>直方图</translation></message>
    <message><source>Tone Mapping</source><translation>色调映射</translation></message>
    <message><source>Balancer</source><translation>平衡</translation></message>
    <message><source>Enhancer</source><translation>增强</translation></message>
    <message><source>Compressor</source><translation>压缩</translation></message>
    <message><source>None</source><translation>无</translation></message>
    <message><source>Basic</source><translation>基本调整</translation></message>
    <message><source>Tone</source><translation>影调</translation></message>
    <message><source>Color</source><translation>色彩</translation></message>
    <message><source>Smooth and Sharpen</source><translation>平滑与锐化</translation></message>
    <message><source>Chromatic Aberration</source><translation>色差</translation></message>
    <message><source>Vignette</source><translation>暗角</translation></message>
    <message><source>Form</source><translation>面板</translation></message>
    <message><source>Threshold</source><translation>阈值</translation></message>
</context>
<context>
    <name>RawTab</name>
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
    <message><source>Strength</source><translation>强度</translation></message>
    <message><source>Local Lighting</source><translation>局部光照</translation></message>
    <message><source>Fill Light</source><translation>补光</translation></message>
    <message><source>Compression</source><translation>压缩</translation></message>
    <message><source>Details</source><translation>细节</translation></message>
    <message><source>Smooth</source><translation>平滑</translation></message>
    <message><source>Bright</source><translation>明亮度</translation></message>
    <message><source>Saturate</source><translation>饱和</translation></message>
    <message><source>Thickness</source><translation>厚度</translation></message>
    <message><source>Histogram</source><translation>直方图</translation></message>
    <message><source>Tone Mapping</source><translation>色调映射</translation></message>
    <message><source>Balancer</source><translation>平衡</translation></message>
    <message><source>Enhancer</source><translation>增强</translation></message>
    <message><source>Compressor</source><translation>压缩</translation></message>
    <message><source>None</source><translation>无</translation></message>
    <message><source>Basic</source><translation>基本调整</translation></message>
    <message><source>Tone</source><translation>影调</translation></message>
    <message><source>Color</source><translation>色彩</translation></message>
    <message><source>Smooth and Sharpen</source><translation>平滑与锐化</translation></message>
    <message><source>Chromatic Aberration</source><translation>色差</translation></message>
    <message><source>Vignette</source><translation>暗角</translation></message>
    <message><source>Form</source><translation>面板</translation></message>
    <message><source>Threshold</source><translation>阈值</translation></message>
</context>
<context>
    <name>MergeHdrWidget</name>
    <message><source>Start</source><translation>开始</translation></message>
    <message><source>Align</source><translation>对齐</translation></message>
    <message><source>Remove ghosts</source><translation>去除鬼影</translation></message>
    <message><source>Merge to HDR</source><translation>合成 HDR</translation></message>
    <message><source>Merging the photos ...</source><translation>正在合成照片…</translation></message>
</context>
<context>
    <name>MergeHdrImageLabelWidget</name>
    <message><source>Remove this photo</source><translation>移除这张照片</translation></message>
    <message><source>Choose the photos to merge among the thumbnails below, or drop them here. Then press Start.</source><translation>请点选下方的缩略图，或将照片拖到此处，再点击“开始”。</translation></message>
    <message><source>p</source><translation>p</translation></message>
</context>
</TS>
