/*
 * Keeps a level's state and head counts as properties that report changes, and its descriptive
 * values as plain fields that don't. The LevelInstance constructor attaches itself through
 * setLevel; from then on, property changes go to the level, which touches the triggers that watch
 * that property id.
 */
namespace GameEngine;

/// <summary>The properties of a level, and its scene, maps and music.</summary>
public class LevelAttribute : Attribute
{
    /// <summary>
    /// Triggers are matched by these numbers in LevelInstance._notifyPropertyChange. They are
    /// unique only within this class: 0 is the level in ItemAttribute.
    /// </summary>
    public const int ID_State = 0;
    public const int ID_CountPlayer = 10;
    public const int ID_CountNpc = 11;

    readonly Property<byte> state;
    readonly Property<int> countPlayer, countNpc;
    LevelInstance? level;
    string? name;
    string? scene;
    string miniMap = "", map = "";
    string[] musics = [];
    float musicTime;
    bool plane;
    bool instanced;
    bool versus;

    public LevelAttribute(Data? data) : base(data)
    {
        // The property starts at LS_Init but LevelInstance's own field at LS_None, so a first
        // setState to LS_Init still counts as a change for the level.
        state = notifying(ID_State, "State", (byte)LevelState.LS_Init, setState, getState, isDB: true);
        countPlayer = notifying(ID_CountPlayer, "CountPlayer", 1, setCountPlayer, getCountPlayer, isRecover: false, isNet: false);
        countNpc = notifying(ID_CountNpc, "CountNpc", 1, setCountNpc, getCountNpc, isRecover: false, isNet: false);
    }

    public void setLevel(LevelInstance level) => this.level = level;

    public byte getState(bool isInit = false) => state.get(isInit);

    /// <summary>Also sets the state of the level itself.</summary>
    public bool setState(byte value, bool isInit = false, object? data = null)
    {
        state.set(value, isInit);
        // The level calls back into this method after storing its new state. The second round ends
        // in LevelInstance.setState, which returns when the state is equal.
        level?.setState((LevelState)value);
        return true;
    }

    public int getCountPlayer(bool isInit = false) => countPlayer.get(isInit);

    /// <summary>
    /// LevelInstance.enter and exit don't call this, so callers must set the count themselves.
    /// </summary>
    public bool setCountPlayer(int value, bool isInit = false, object? data = null)
    {
        countPlayer.set(value, isInit);
        return true;
    }

    public int getCountNpc(bool isInit = false) => countNpc.get(isInit);

    public bool setCountNpc(int value, bool isInit = false, object? data = null)
    {
        countNpc.set(value, isInit);
        return true;
    }

    public string? getName() => name;
    public void setName(string? name) => this.name = name;
    public string? getScene() => scene;
    public void setScene(string? scene) => this.scene = scene;
    public string getMiniMap() => miniMap;
    public void setMiniMap(string map) => miniMap = map;
    public string getMap() => map;
    public void setMap(string map) => this.map = map;
    public string[] getMusicList() => musics;
    public void setMusicList(string[] musics) => this.musics = musics;
    public float getMusicTime() => musicTime;
    public void setMusicTime(float seconds) => musicTime = seconds;
    public bool isPlane() => plane;
    public void setPlane(bool value) => plane = value;
    public bool isCopy() => instanced;
    public void setCopy(bool value) => instanced = value;
    public bool isVS() => versus;
    public void setVS(bool value) => versus = value;

    protected override void onChanageFun(PropertyBase p) => level?._notifyPropertyChange(p);
}
