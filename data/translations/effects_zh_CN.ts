<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="zh_CN">
<context>
    <name>CEffectTab</name>
    <message><source>Effects</source><translation>特效</translation></message>
    <message><source>Frames</source><translation>边框</translation></message>
    <message><source>Vignette</source><translation>暗角</translation></message>
    <message><source>None</source><translation>无</translation></message>
    <message><source>Cool Summer</source><translation>清凉夏日</translation></message>
    <message><source>Angel's Kiss</source><translation>天使之吻</translation></message>
    <message><source>Walden</source><translation>湖畔</translation></message>
    <message><source>Sparta</source><translation>斯巴达</translation></message>
    <message><source>Sepia Glow</source><translation>棕褐光晕</translation></message>
    <message><source>X-Pro II</source><translation>交叉冲印 II</translation></message>
    <message><source>Lomo-Fi</source><translation>浓郁胶片</translation></message>
    <message><source>Dynamic Light</source><translation>动感光线</translation></message>
    <message><source>Solar Flare</source><translation>太阳耀斑</translation></message>
    <message><source>Glowstick</source><translation>荧光棒</translation></message>
    <message><source>Heart</source><translation>爱心</translation></message>
    <message><source>Fireworks</source><translation>烟花</translation></message>
    <message><source>Sunlight Ring</source><translation>日光环</translation></message>
    <message><source>Highlight</source><translation>高光</translation></message>
    <message><source>Sunlight Spots</source><translation>阳光光斑</translation></message>
    <message><source>Aurora</source><translation>极光</translation></message>
    <message><source>Classic Sepia</source><translation>经典棕褐</translation></message>
    <message><source>Inkwell</source><translation>墨池</translation></message>
    <message><source>Pale-ocre</source><translation>淡赭</translation></message>
    <message><source>Purple</source><translation>紫色</translation></message>
    <message><source>Cool Blue</source><translation>冷蓝</translation></message>
    <message><source>Cool</source><translation>冷色</translation></message>
    <message><source>Warm Green</source><translation>暖绿</translation></message>
    <message><source>Warm Yellow</source><translation>暖黄</translation></message>
    <message><source>Red Ochre</source><translation>红赭</translation></message>
    <message><source>Warm</source><translation>暖色</translation></message>
    <message><source>Brilliant Rose</source><translation>艳丽玫瑰</translation></message>
    <message><source>So Emo</source><translation>忧郁</translation></message>
    <message><source>Rainbow</source><translation>彩虹</translation></message>
    <message><source>Dark Engraving</source><translation>暗色版画</translation></message>
    <message><source>Embossed</source><translation>压花</translation></message>
    <message><source>Extrude</source><translation>凸出</translation></message>
    <message><source>Halftone</source><translation>半色调</translation></message>
    <message><source>Halftone B&amp;W</source><translation>黑白半色调</translation></message>
    <message><source>Cyanotype</source><translation>蓝晒</translation></message>
    <message><source>Relief</source><translation>浮雕</translation></message>
    <message><source>Green Glow</source><translation>绿色光晕</translation></message>
    <message><source>Green Light</source><translation>绿光</translation></message>
    <message><source>Turquoise</source><translation>青绿</translation></message>
    <message><source>Gray Popper</source><translation>灰色波普</translation></message>
    <message><source>B&amp;W Comics</source><translation>黑白漫画</translation></message>
    <message><source>Black&amp;White01</source><translation>黑白 01</translation></message>
    <message><source>Black&amp;White02</source><translation>黑白 02</translation></message>
    <message><source>Comic Book</source><translation>漫画书</translation></message>
    <message><source>Grey Grain</source><translation>灰色颗粒</translation></message>
    <message><source>Ruined Wall</source><translation>残墙</translation></message>
    <message><source>Wrinkled Ppaer</source><translation>皱纸</translation></message>
    <message><source>The Veil Net</source><translation>面纱</translation></message>
    <message><source>Explosion</source><translation>爆裂</translation></message>
    <message><source>Frame</source><translation>画框</translation></message>
    <message><source>Shell</source><translation>贝壳</translation></message>
    <message><source>Stain</source><translation>污渍</translation></message>
    <message><source>Smoke</source><translation>烟雾</translation></message>
    <message><source>Silk Filament</source><translation>蚕丝</translation></message>
    <message><source>Mold Wall</source><translation>霉墙</translation></message>
    <message><source>Old Wall</source><translation>旧墙</translation></message>
    <message><source>Geometry</source><translation>几何</translation></message>
    <message><source>Cross-Stitching</source><translation>十字绣</translation></message>
    <message><source>Leather</source><translation>皮革</translation></message>
    <message><source>Concrete Wall</source><translation>水泥墙</translation></message>
    <message><source>Rice Paper</source><translation>宣纸</translation></message>
    <message><source>Musk Melon01</source><translation>蜜瓜纹 01</translation></message>
    <message><source>Musk Melon02</source><translation>蜜瓜纹 02</translation></message>
    <message><source>Scratchy Pencil</source><translation>铅笔划痕</translation></message>
    <message><source>Wall Scratch01</source><translation>墙面划痕 01</translation></message>
    <message><source>Wall Scratch02</source><translation>墙面划痕 02</translation></message>
    <message><source>Thin Scratch</source><translation>细划痕</translation></message>
    <message><source>Rusty Metal Wall</source><translation>锈铁墙</translation></message>
    <message><source>Vintage</source><translation>复古</translation></message>
    <message><source>Antique</source><translation>古董</translation></message>
    <message><source>Peel01</source><translation>剥落 01</translation></message>
    <message><source>Peel02</source><translation>剥落 02</translation></message>
    <message><source>Rusty Metal</source><translation>锈铁</translation></message>
    <message><source>Rusty Graffiti</source><translation>锈色涂鸦</translation></message>
    <message><source>Kraft Paper</source><translation>牛皮纸</translation></message>
    <message><source>X-pro II</source><translation>交叉冲印 II</translation></message>
    <message><source>Sutro</source><translation>暮色</translation></message>
    <message><source>Earlybird</source><translation>清晨</translation></message>
    <message><source>Hefe</source><translation>金黄</translation></message>
    <message><source>Yellow Wash</source><translation>泛黄</translation></message>
    <message><source>Nashville</source><translation>乡村</translation></message>
    <message><source>Real-Illusion</source><translation>亦真亦幻</translation></message>
    <message><source>Dawn Light</source><translation>晨光</translation></message>
    <message><source>Mini-oven</source><translation>小烤箱</translation></message>
    <message><source>Nostalgic</source><translation>怀旧</translation></message>
    <message><source>Pittsburgh</source><translation>匹兹堡</translation></message>
    <message><source>Red Wash</source><translation>泛红</translation></message>
    <message><source>Bright Spot</source><translation>亮点</translation></message>
    <message><source>Hot Fudge</source><translation>热巧克力</translation></message>
    <message><source>Straight Ink</source><translation>纯墨</translation></message>
    <message><source>Precious Time</source><translation>珍贵时光</translation></message>
    <message><source>Old Glow</source><translation>旧日光辉</translation></message>
    <message><source>Whisper</source><translation>低语</translation></message>
    <message><source>Plam</source><translation>棕榈</translation></message>
    <message><source>E121</source><translation>特效 121</translation></message>
    <message><source>E122</source><translation>特效 122</translation></message>
    <message><source>E123</source><translation>特效 123</translation></message>
    <message><source>E124</source><translation>特效 124</translation></message>
    <message><source>E125</source><translation>特效 125</translation></message>
    <message><source>E126</source><translation>特效 126</translation></message>
    <message><source>Soft Corners #1</source><translation>柔和暗角 1</translation></message>
    <message><source>Soft Corners #2</source><translation>柔和暗角 2</translation></message>
    <message><source>Soft Corners #3</source><translation>柔和暗角 3</translation></message>
    <message><source>Soft Corners #4</source><translation>柔和暗角 4</translation></message>
    <message><source>Max</source><translation>最强</translation></message>
    <message><source>Moderate</source><translation>适中</translation></message>
    <message><source>Mild</source><translation>轻度</translation></message>
    <message><source>Very Lite</source><translation>极轻</translation></message>
    <message><source>Side Flare</source><translation>侧光</translation></message>
    <message><source>Bushy</source><translation>毛边</translation></message>
    <message><source>Inside Out</source><translation>内外反转</translation></message>
    <message><source>Moonlight</source><translation>月光</translation></message>
    <message><source>Goldenrod</source><translation>金菊</translation></message>
    <message><source>Nile River</source><translation>尼罗河</translation></message>
    <message><source>Cleopatra</source><translation>埃及艳后</translation></message>
    <message><source>Wooden </source><translation>木框</translation></message>
    <message><source>Memory</source><translation>回忆</translation></message>
    <message><source>Sweet Dream</source><translation>甜梦</translation></message>
    <message><source>Romantic</source><translation>浪漫</translation></message>
    <message><source>Secret Garden</source><translation>秘密花园</translation></message>
    <message><source>Vanilla</source><translation>香草</translation></message>
    <message><source>Pale Blue</source><translation>淡蓝</translation></message>
    <message><source>White Wooden</source><translation>白木框</translation></message>
    <message><source>Blue Stamp</source><translation>蓝色邮票</translation></message>
    <message><source>Blue Jeans</source><translation>牛仔布</translation></message>
    <message><source>Black Edging</source><translation>黑边</translation></message>
    <message><source>Black humor</source><translation>黑色幽默</translation></message>
    <message><source>Moon Shadow</source><translation>月影</translation></message>
    <message><source>Dark Gray</source><translation>深灰</translation></message>
    <message><source>Seabed</source><translation>海底</translation></message>
    <message><source>Film</source><translation>胶片</translation></message>
    <message><source>Videos</source><translation>录像</translation></message>
    <message><source>Old TV </source><translation>老电视</translation></message>
    <message><source>Movie</source><translation>电影</translation></message>
    <message><source>Daisy</source><translation>雏菊</translation></message>
    <message><source>Flower Basket</source><translation>花篮</translation></message>
    <message><source>Pure Heart</source><translation>纯真</translation></message>
    <message><source>Parrot</source><translation>鹦鹉</translation></message>
    <message><source>Brief White</source><translation>简约白</translation></message>
    <message><source>Flower Totem</source><translation>花图腾</translation></message>
    <message><source>Old Movie</source><translation>老电影</translation></message>
    <message><source>Childhood</source><translation>童年</translation></message>
    <message><source>Old TV</source><translation>老电视</translation></message>
    <message><source>APS Frame</source><translation>APS 画幅</translation></message>
    <message><source>Freedom</source><translation>自由</translation></message>
    <message><source>Splay Mark</source><translation>泼痕</translation></message>
    <message><source>Whitewash</source><translation>白灰</translation></message>
    <message><source>Black Grain</source><translation>黑色颗粒</translation></message>
    <message><source>Silhouette</source><translation>剪影</translation></message>
</context>
<context>
    <name>CPagedList</name>
    <message><source>Scroll up</source><translation>向上滚动</translation></message>
    <message><source>Scroll down</source><translation>向下滚动</translation></message>
</context>
<context>
    <name>CFastAdjustWidget</name>
    <message><source>None</source><translation>无</translation></message>
    <message><source>Real-Illusion</source><translation>亦真亦幻</translation></message>
    <message><source>Dawn Light</source><translation>晨光</translation></message>
    <message><source>Mini-oven</source><translation>小烤箱</translation></message>
    <message><source>Pittsburgh</source><translation>匹兹堡</translation></message>
    <message><source>Bright Spot</source><translation>亮点</translation></message>
    <message><source>Hot Fudge</source><translation>热巧克力</translation></message>
    <message><source>Straight Ink</source><translation>纯墨</translation></message>
    <message><source>Nostalgic</source><translation>怀旧</translation></message>
    <message><source>Red Wash</source><translation>泛红</translation></message>
    <message><source>Centigrade</source><translation>摄氏度</translation></message>
    <message><source>Old Glow</source><translation>旧日光辉</translation></message>
</context>
</TS>
