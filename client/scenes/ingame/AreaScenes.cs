namespace Mrvn;

// The continents. Each map names its class; the continent's data is found by the name of the map.

public class CsSceneArea02Laksy : CsSceneIngameContinent;
public class CsSceneArea1Zarivoz : CsSceneIngameContinent;
public class CsSceneArea2Alliance : CsSceneIngameContinent;
public class CsSceneArea3Palmir : CsSceneIngameContinent;
public class CsSceneArea4Ceriu : CsSceneIngameContinent;
public class CsSceneArea5Sirag : CsSceneIngameContinent;
public class CsSceneArea6Rondo : CsSceneIngameContinent;
public class CsSceneArea7Valmore : CsSceneIngameContinent;
public class CsSceneArea9Salvador : CsSceneIngameContinent;
