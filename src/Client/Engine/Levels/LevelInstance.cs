namespace GameEngine;

/// <summary>The values are not in chronological order.</summary>
public enum LevelState { LS_None, LS_Init, LS_Ready, LS_Start, LS_End, LS_Run, LS_Pause }

/// <summary>One running level: its state, players, groups, and triggers by their local ids.</summary>
public class LevelInstance : AllocatedObject
{
    readonly ulong id;
    readonly string type;
    readonly LevelAttribute attribute;
    readonly Id idGenerator = new(100);
    readonly Dictionary<ulong, CharacterGroup> groupList = [];
    readonly OrderedDictionary<ulong, Player> playerList = [];
    readonly OrderedDictionary<uint, Trigger> triggerList = [];
    LevelState state;

    public LevelInstance(ulong id, string type, LevelAttribute attribute)
    {
        this.id = id;
        this.type = type;
        this.attribute = attribute;
        attribute.setLevel(this);
    }

    public ulong getId() => id;
    public string getType() => type;
    public LevelAttribute getAttribute() => attribute;
    public LevelState getState() => state;

    /// <summary>If the state changes, touches all level triggers and notifies the local player.</summary>
    public virtual void setState(LevelState state)
    {
        if (state == this.state) return;

        this.state = state;
        attribute.setState((byte)state);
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

    public Dictionary<ulong, CharacterGroup> getGroupList() => groupList;
    public CharacterGroup? getCharacterGroup(ulong id) => groupList.GetValueOrDefault(id);

    /// <summary>If the id is 0, generates one. Throws if the id is already used.</summary>
    public CharacterGroup createGroup(ulong id)
    {
        var group = new CharacterGroup(this, id == 0 ? idGenerator.generateNewId() : id);
        groupList.Add(group.getId(), group);
        return group;
    }

    public void destroyGroup(ulong id)
    {
        if (groupList.Remove(id, out var group)) group.destroy();
    }

    public OrderedDictionary<uint, Trigger> getTriggerList() => triggerList;
    public Trigger? getTrigger(uint localId) => triggerList.GetValueOrDefault(localId);
    public void removeTrigger(Trigger trigger) => removeTrigger(trigger.getLocalId());
    public void removeTrigger(uint localId) => triggerList.Remove(localId);

    public void addTrigger(Trigger trigger)
    {
        if (!triggerList.TryAdd(trigger.getLocalId(), trigger))
            LogManager.writeError($"A Trigger of localId {trigger.getLocalId()} already exists.", "LevelInstance::addTrigger");
    }

    /// <summary>Only returns the players, since a level has no list of its NPCs.</summary>
    public List<Character> getCharacterList() => [.. playerList.Values];
    public Character? getCharacter(ulong id) => getPlayer(id);
    public Player? getPlayer(ulong id) => playerList.GetValueOrDefault(id);

    public void enter(Player player)
    {
        playerList[player.getId()] = player;
        player.setLevelInstance(this);
    }

    public void exit(Character? character)
    {
        if (character is Player player) playerList.Remove(player.getId());
    }

    // Returns a copy, since touching a trigger may add or remove others.
    TriggerLevel[] levelTriggers() => [.. triggerList.Values.OfType<TriggerLevel>()];
}

/// <summary>Owns the levels. Created by games that have levels, not by the engine.</summary>
public sealed class LevelInstanceManager : Singleton<LevelInstanceManager>
{
    readonly Dictionary<ulong, LevelInstance> levelList = [];
    readonly Id idGenerator = new(100);

    public LevelInstance createLevel(string type, Data? data = null)
    {
        ulong id = idGenerator.generateNewId();
        var level = new LevelInstance(id, type, new LevelAttribute(data));
        levelList.Add(id, level);
        return level;
    }

    public override void destroy()
    {
        foreach (var level in levelList.Values) level.destroy();
        levelList.Clear();
        base.destroy();
    }
}
