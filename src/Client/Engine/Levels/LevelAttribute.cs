namespace GameEngine;

public class LevelAttribute : Attribute
{
    public const int ID_State = 0, ID_CountPlayer = 10, ID_CountNpc = 11;

    readonly Property<byte> mState;
    readonly Property<int> mCountPlayer, mCountNpc;
    LevelInstance? mLevel;
    string? mName, mScene;
    string mMiniMap = "", mMap = "";
    string[] mMusics = [];
    float mMusicTime;
    bool mIsPlane, mIsCopy, mIsVS;

    public LevelAttribute(Data? data) : base(data)
    {
        mState = notifying(ID_State, "State", (byte)LevelState.LS_Init, setState, getState, isDB: true);
        mCountPlayer = notifying(ID_CountPlayer, "CountPlayer", 1, setCountPlayer, getCountPlayer, isRecover: false, isNet: false);
        mCountNpc = notifying(ID_CountNpc, "CountNpc", 1, setCountNpc, getCountNpc, isRecover: false, isNet: false);
    }

    public void setLevel(LevelInstance level) => mLevel = level;

    public byte getState(bool isInit = false) => mState.get(isInit);

    /// <summary>The level follows.</summary>
    public bool setState(byte value, bool isInit = false, object? data = null)
    {
        mState.set(value, isInit);
        mLevel?.setState((LevelState)value);
        return true;
    }

    public int getCountPlayer(bool isInit = false) => mCountPlayer.get(isInit);

    public bool setCountPlayer(int value, bool isInit = false, object? data = null)
    {
        mCountPlayer.set(value, isInit);
        return true;
    }

    public int getCountNpc(bool isInit = false) => mCountNpc.get(isInit);

    public bool setCountNpc(int value, bool isInit = false, object? data = null)
    {
        mCountNpc.set(value, isInit);
        return true;
    }

    public string? getName() => mName;
    public void setName(string? name) => mName = name;
    public string? getScene() => mScene;
    public void setScene(string? scene) => mScene = scene;
    public string getMiniMap() => mMiniMap;
    public void setMiniMap(string map) => mMiniMap = map;
    public string getMap() => mMap;
    public void setMap(string map) => mMap = map;
    public string[] getMusicList() => mMusics;
    public void setMusicList(string[] musics) => mMusics = musics;
    public float getMusicTime() => mMusicTime;
    public void setMusicTime(float seconds) => mMusicTime = seconds;
    public bool isPlane() => mIsPlane;
    public void setPlane(bool value) => mIsPlane = value;
    public bool isCopy() => mIsCopy;
    public void setCopy(bool value) => mIsCopy = value;
    public bool isVS() => mIsVS;
    public void setVS(bool value) => mIsVS = value;

    protected override void onChanageFun(PropertyBase p) => mLevel?._notifyPropertyChange(p);
}
