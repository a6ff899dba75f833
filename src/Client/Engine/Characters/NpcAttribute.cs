namespace GameEngine;

public enum NpcKind { NK_Monster, NK_Function }

public enum FunctionType { FT_Passerby, FT_Potion, FT_Equipment, FT_Weapon, FT_DooDad }

public enum MonsterType { MT_Dogface, MT_Elite, MT_Captain, MT_Lord, MT_Boss, MT_Barrack, MT_Troop }

public class NpcAttribute : CharacterAttribute
{
    public const int ID_Kind = 200, ID_Group = 201, ID_ReliveTimes = 202;

    readonly Property<byte> mKind, mGroup;
    readonly Property<int> mReliveTimes;
    readonly Dictionary<uint, int> mDropCostList = [];
    int[]? mPortalId;
    int mRefreshId, mTurn, mDropId, mPost, mTeam, mMember, mHateGroup;
    uint mTalkId, mPathId;
    bool mIsWither, mIsRestore, mIsBeAttacked;
    float mLifeTime;
    Vector3 mRefresh;
    Vector4 mPatrolRange;

    public NpcAttribute(Data? data) : base(data)
    {
        mKind = silent(ID_Kind, "Kind", (byte)NpcKind.NK_Monster);
        mGroup = silent(ID_Group, "Group", (byte)0);
        mReliveTimes = silent(ID_ReliveTimes, "ReliveTimes", 0);
    }

    public byte getKind(bool isInit = false) => mKind.get(isInit);
    public void setKind(byte value, bool isInit = false) => mKind.set(value, isInit);

    /// <summary>Damage rules can be limited to one group.</summary>
    public byte getGroup(bool isInit = false) => mGroup.get(isInit);
    public void setGroup(byte value, bool isInit = false) => mGroup.set(value, isInit);
    public int getReliveTimes(bool isInit = false) => mReliveTimes.get(isInit);
    public void setReliveTimes(int value, bool isInit = false) => mReliveTimes.set(value, isInit);

    /// <summary>In seconds; 0 is for ever.</summary>
    public float getLifeTime() => mLifeTime;
    public void setLifeTime(float seconds) => mLifeTime = seconds;

    public Dictionary<uint, int> getDropCostList() => mDropCostList;

    /// <summary>The first count for an item stays.</summary>
    public void addDropCost(uint dataId, int count) => mDropCostList.TryAdd(dataId, count);

    public Vector3 getRefresh() => mRefresh;
    public void setRefresh(float delay, float reborn, int count) => mRefresh = new(delay, reborn, count);
    public Vector4 getPatrolRange() => mPatrolRange;
    public void setPatrolRange(float w, float h, float min, float max) => mPatrolRange = new(w, h, min, max);
    public int[]? getPortalId() => mPortalId;
    public void setPortalId(int[]? ids) => mPortalId = ids;
    public uint getTalkId() => mTalkId;
    public void setTalkId(uint id) => mTalkId = id;
    public uint getPathId() => mPathId;
    public void setPathId(uint id) => mPathId = id;
    public int getDropId() => mDropId;
    public void setDropId(int id) => mDropId = id;
    public int getRefreshId() => mRefreshId;
    public void setRefreshId(int id) => mRefreshId = id;
    public bool isWither() => mIsWither;
    public void setWither(bool value) => mIsWither = value;
    public bool isRestore() => mIsRestore;
    public void setRestore(bool value) => mIsRestore = value;
    public bool isBeAttacked() => mIsBeAttacked;
    public void setBeAttacked(bool value) => mIsBeAttacked = value;
    public int getPost() => mPost;
    public void setPost(int post) => mPost = post;
    public int getTeam() => mTeam;
    public void setTeam(int team) => mTeam = team;
    public int getMember() => mMember;
    public void setMember(int member) => mMember = member;
    public int getHateGroup() => mHateGroup;
    public void setHateGroup(int group) => mHateGroup = group;
    public int getTurn() => mTurn;
    public void setTurn(int turn) => mTurn = turn;
}
