namespace GameEngine;

/// <summary>The numbers are not in the order of play.</summary>
public enum LevelState { LS_None, LS_Init, LS_Ready, LS_Start, LS_End, LS_Run, LS_Pause }

/// <summary>One running level: its state, players, groups, and triggers by their local ids.</summary>
public class LevelInstance : AllocatedObject
{
    readonly ulong mId;
    readonly string mType;
    readonly LevelAttribute mAttribute;
    readonly Id mIdGenerator = new(100);
    readonly Dictionary<ulong, CharacterGroup> mGroupList = [];
    readonly OrderedDictionary<ulong, Player> mPlayerList = [];
    readonly OrderedDictionary<uint, Trigger> mTriggerList = [];
    LevelState mState;

    public LevelInstance(ulong id, string type, LevelAttribute attribute)
    {
        (mId, mType, mAttribute) = (id, type, attribute);
        attribute.setLevel(this);
    }

    public ulong getId() => mId;
    public string getType() => mType;
    public LevelAttribute getAttribute() => mAttribute;
    public LevelState getState() => mState;

    /// <summary>A change touches all level triggers and is told to the local player.</summary>
    public virtual void setState(LevelState state)
    {
        if (state == mState) return;

        mState = state;
        mAttribute.setState((byte)state);
        foreach (var trigger in levelTriggers())
        {
            trigger.setLevelInstance(this);
            trigger.touch();
        }

        Engine.getSingletonPtr().getOwnerPlayer()?.onMessage(MessageManager.MSG_LevelState, this);
    }

    public void _notifyPropertyChange(PropertyBase property)
    {
        foreach (var trigger in levelTriggers())
            if (trigger.getPropertyId() == property.getId()) trigger.touch();
    }

    public Dictionary<ulong, CharacterGroup> getGroupList() => mGroupList;
    public CharacterGroup? getCharacterGroup(ulong id) => mGroupList.GetValueOrDefault(id);

    /// <summary>An id of 0 takes the next free one; one that is taken throws.</summary>
    public CharacterGroup createGroup(ulong id)
    {
        var group = new CharacterGroup(this, id == 0 ? mIdGenerator.generateNewId() : id);
        mGroupList.Add(group.getId(), group);
        return group;
    }

    public void destroyGroup(ulong id)
    {
        if (mGroupList.Remove(id, out var group)) group.destroy();
    }

    public OrderedDictionary<uint, Trigger> getTriggerList() => mTriggerList;
    public Trigger? getTrigger(uint localId) => mTriggerList.GetValueOrDefault(localId);
    public void removeTrigger(Trigger trigger) => removeTrigger(trigger.getLocalId());
    public void removeTrigger(uint localId) => mTriggerList.Remove(localId);

    public void addTrigger(Trigger trigger)
    {
        if (!mTriggerList.TryAdd(trigger.getLocalId(), trigger))
            LogManager.writeError($"A Trigger of localId {trigger.getLocalId()} already exists.", "LevelInstance::addTrigger");
    }

    /// <summary>The players; a level keeps no list of its NPCs.</summary>
    public List<Character> getCharacterList() => [.. mPlayerList.Values];
    public Character? getCharacter(ulong id) => getPlayer(id);
    public Player? getPlayer(ulong id) => mPlayerList.GetValueOrDefault(id);

    public void enter(Player player)
    {
        mPlayerList[player.getId()] = player;
        player.setLevelInstance(this);
    }

    public void exit(Character? character)
    {
        if (character is Player player) mPlayerList.Remove(player.getId());
    }

    // A copy: a touched trigger may add and remove others.
    TriggerLevel[] levelTriggers() => [.. mTriggerList.Values.OfType<TriggerLevel>()];
}

/// <summary>Owns the levels. The engine makes none of this by itself: a game with levels does.</summary>
public sealed class LevelInstanceManager : Singleton<LevelInstanceManager>
{
    readonly Dictionary<ulong, LevelInstance> mLevelList = [];
    readonly Id mIdGenerator = new(100);

    public LevelInstance createLevel(string type, Data? data = null)
    {
        ulong id = mIdGenerator.generateNewId();
        return mLevelList[id] = new LevelInstance(id, type, new LevelAttribute(data));
    }

    public override void destroy()
    {
        foreach (var level in mLevelList.Values) level.destroy();
        mLevelList.Clear();
        base.destroy();
    }
}
