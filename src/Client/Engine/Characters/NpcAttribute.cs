/*
 * Holds the settings of an NPC in two ways. Kind, group and relive times are Property objects
 * created with an id and a name, while the rest are plain fields that their setters overwrite
 * without any check. Other classes read the values when they need them: Npc.setAttribute takes the
 * lifetime, and Damage.take compares the group with that of a rule.
 */
namespace GameEngine;

public enum NpcKind { NK_Monster, NK_Function }

public enum FunctionType { FT_Passerby, FT_Potion, FT_Equipment, FT_Weapon, FT_DooDad }

public enum MonsterType { MT_Dogface, MT_Elite, MT_Captain, MT_Lord, MT_Boss, MT_Barrack, MT_Troop }

/// <summary>Properties and settings of an NPC.</summary>
public class NpcAttribute : CharacterAttribute
{
    /// <summary>
    /// Damage rules refer to a property by its id alone, so an id here must differ from those of
    /// the inherited properties.
    /// </summary>
    public const int ID_Kind = 200;
    public const int ID_Group = 201;
    public const int ID_ReliveTimes = 202;

    readonly Property<byte> kind, group;
    readonly Property<int> reliveTimes;
    readonly Dictionary<uint, int> dropCostList = [];
    /// <summary>
    /// Stays null until setPortalId is called, so readers have to handle null as well as an empty
    /// array.
    /// </summary>
    int[]? portalId;
    int refreshId;
    int turn;
    int dropId;
    int post;
    int team;
    int member;
    int hateGroup;
    uint talkId;
    uint pathId;
    bool wither;
    bool restore;
    bool beAttacked;
    float lifeTime;
    Vector3 refresh;
    Vector4 patrolRange;

    public NpcAttribute(Data? data) : base(data)
    {
        // The enum is cast because the property stores a byte. setKind takes any byte and doesn't
        // check that NpcKind defines it.
        kind = silent(ID_Kind, "Kind", (byte)NpcKind.NK_Monster);
        group = silent(ID_Group, "Group", (byte)0);
        reliveTimes = silent(ID_ReliveTimes, "ReliveTimes", 0);
    }

    public byte getKind(bool isInit = false) => kind.get(isInit);
    public void setKind(byte value, bool isInit = false) => kind.set(value, isInit);

    /// <summary>Damage rules can be limited to one group.</summary>
    public byte getGroup(bool isInit = false) => group.get(isInit);
    /// <summary>
    /// With group 1 here, a damage rule for group 2 skips the NPC, while rules for group 0 or 1 can
    /// reach it.
    /// </summary>
    public void setGroup(byte value, bool isInit = false) => group.set(value, isInit);
    public int getReliveTimes(bool isInit = false) => reliveTimes.get(isInit);
    public void setReliveTimes(int value, bool isInit = false) => reliveTimes.set(value, isInit);

    /// <summary>In seconds; 0 means unlimited.</summary>
    public float getLifeTime() => lifeTime;
    /// <summary>
    /// Npc.setAttribute copies this value once, so set it before the attribute is given to the NPC.
    /// A later change doesn't alter a countdown that has started.
    /// </summary>
    public void setLifeTime(float seconds) => lifeTime = seconds;

    /// <summary>
    /// Returns the dictionary itself, so a caller can overwrite a count here. addDropCost keeps the
    /// first one: adding item 7 with 2 and then with 5 leaves 2.
    /// </summary>
    public Dictionary<uint, int> getDropCostList() => dropCostList;

    /// <summary>Has no effect if the item already has a count.</summary>
    public void addDropCost(uint dataId, int count) => dropCostList.TryAdd(dataId, count);

    public Vector3 getRefresh() => refresh;
    /// <summary>
    /// Read back as x = delay, y = reborn and z = count. The count becomes a float, which is exact
    /// for whole numbers up to 16,777,216.
    /// </summary>
    public void setRefresh(float delay, float reborn, int count) => refresh = new(delay, reborn, count);
    public Vector4 getPatrolRange() => patrolRange;
    /// <summary>
    /// The parameter w ends up in X and max in W, so a reader must not take the vector's W for the
    /// parameter w.
    /// </summary>
    public void setPatrolRange(float w, float h, float min, float max) => patrolRange = new(w, h, min, max);
    public int[]? getPortalId() => portalId;
    /// <summary>
    /// Keeps the given array itself, so later changes to its elements show up here.
    /// </summary>
    public void setPortalId(int[]? ids) => portalId = ids;
    public uint getTalkId() => talkId;
    public void setTalkId(uint id) => talkId = id;
    public uint getPathId() => pathId;
    public void setPathId(uint id) => pathId = id;
    public int getDropId() => dropId;
    public void setDropId(int id) => dropId = id;
    public int getRefreshId() => refreshId;
    public void setRefreshId(int id) => refreshId = id;
    public bool isWither() => wither;
    public void setWither(bool value) => wither = value;
    public bool isRestore() => restore;
    public void setRestore(bool value) => restore = value;
    public bool isBeAttacked() => beAttacked;
    public void setBeAttacked(bool value) => beAttacked = value;
    public int getPost() => post;
    public void setPost(int post) => this.post = post;
    public int getTeam() => team;
    public void setTeam(int team) => this.team = team;
    public int getMember() => member;
    public void setMember(int member) => this.member = member;
    public int getHateGroup() => hateGroup;
    public void setHateGroup(int group) => hateGroup = group;
    public int getTurn() => turn;
    public void setTurn(int turn) => this.turn = turn;
}
