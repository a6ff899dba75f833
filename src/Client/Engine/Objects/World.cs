/*
 * Implements IWorld on top of ObjectManager, which stores the objects under their factories' type
 * names. Creation by dataId goes through createFromRow, which takes the attribute from a data row.
 * Creation by type and resName skips the data row, and for npcs and scene objects attachRepresent
 * then adds the visible side. Nothing is loaded on creation: that happens in objectMgr.update,
 * which frameStarted runs.
 */
using static GameEngine.ExceptionCodes;

namespace GameEngine;

/// <summary>Owns the engine's objects and the managers of their rules, and updates the objects every frame.</summary>
public sealed class World : AllocatedObject, IWorld, IFrame
{
    const string Players = PlayerFactory.FACTORY_TYPE_NAME;
    const string Npcs = NpcFactory.FACTORY_TYPE_NAME;
    const string Items = ItemFactory.FACTORY_TYPE_NAME;
    const string Scenery = SceneObjectFactory.FACTORY_TYPE_NAME;

    readonly ObjectManager objectMgr = new();
    readonly ConditionManager conditionMgr = new();
    readonly DamageManager damageMgr = new();
    readonly DamageRuleManager damageRuleMgr = new();
    readonly CharacterManager characterMgr = new();
    LevelInstance? levelInstance;

    public Player? createPlayer(ulong id, uint dataId, object? data) =>
        createFromRow<Player>(Players, DataManager.ID_PLAYER, id, dataId, data);
    public Player? createPlayer(ulong id, string type, string resName, object? data) => create<Player>(Players, id, data);
    public void destroyPlayer(ulong id) => objectMgr.destroyObject(id, Players);
    public Player? getPlayer(ulong id) => (Player?)objectMgr.getObject(id, Players);

    public Player? getPlayerByDogId(uint id) =>
        search<Player>(Players, player => player.getAttribute()?.getDogId() == id, $"dogId '{id}'", "World::getPlayerByDogId");

    public Npc? createNpc(ulong id, uint dataId, object? data) => createFromRow<Npc>(Npcs, DataManager.ID_NPC, id, dataId, data);
    public Npc? createNpc(ulong id, string type, string resName, object? data) =>
        attachRepresent(create<Npc>(Npcs, id, data), type, resName);
    public void destroyNpc(ulong id) => objectMgr.destroyObject(id, Npcs);
    public Npc? getNpc(ulong id) => (Npc?)objectMgr.getObject(id, Npcs);

    public Npc? getNpcByDogId(uint id) =>
        search<Npc>(Npcs, npc => !npc.isDestroy() && npc.getAttribute()?.getDogId() == id, $"dogId '{id}'", "World::getNpcByDogId");

    public Npc? getNpcByDataId(uint id) =>
        search<Npc>(Npcs, npc => npc.getAttribute()?.getData()?.getId() == id, $"dataId '{id}'", "World::getNpcByDataId");

    /// <summary>
    /// Relies on getType() being the name of the factory that made the character.
    /// </summary>
    public void destroyCharacter(Character character) => objectMgr.destroyObject(character.getId(), character.getType());

    public Item? createItem(ulong id, uint dataId, object? data) => createFromRow<Item>(Items, DataManager.ID_ITEM, id, dataId, data);
    public Item? createItem(ulong id, string type, string resName, object? data) => create<Item>(Items, id, data);
    public void destroyItem(ulong id) => objectMgr.destroyObject(id, Items);
    public Item? getItem(ulong id) => (Item?)objectMgr.getObject(id, Items);

    /// <summary>For the type "Node", creates an object without a representation and gives its node the name.</summary>
    public SceneObject? createSceneObject(ulong id, string type, string resName, object? data)
    {
        // The type argument only selects the representation. The object itself is stored as
        // Scenery whatever the type, so getSceneObject finds it by id alone.
        var obj = create<SceneObject>(Scenery, id, data);
        if (type != "Node") return attachRepresent(obj, type, resName);

        obj?.getNode().setName(resName);
        return obj;
    }

    public void destroySceneObject(ulong id) => objectMgr.destroyObject(id, Scenery);
    public SceneObject? getSceneObject(ulong id) => (SceneObject?)objectMgr.getObject(id, Scenery);

    public LevelInstance? getCurrentLevelInstance() => levelInstance;
    /// <summary>
    /// Only stores the reference; the previous level is neither unloaded nor destroyed.
    /// </summary>
    public void setCurrentLevelInstance(LevelInstance? level) => levelInstance = level;

    public bool frameStarted(FrameEvent evt)
    {
        objectMgr.update(evt.timeSinceLastFrame);
        // Called on the type, so it runs once per frame however many items there are, after the
        // objects' own updates.
        Item.countDownProtection(evt.timeSinceLastFrame);
        return true;
    }

    public override void destroy()
    {
        // The order matters to the objects' destroy code: the damage, damage rule and character
        // managers are already destroyed when it runs, while conditionMgr is not.
        damageMgr.destroy();
        damageRuleMgr.destroy();
        characterMgr.destroy();
        objectMgr.destroy();
        conditionMgr.destroy();
        Item.clearProtection();
        base.destroy();
    }

    T? create<T>(string type, ulong id, object? data) where T : BaseObject =>
        (T?)(id == 0 ? objectMgr.createObject(type, data) : objectMgr.createObject(id, type, data));

    T? createFromRow<T>(string type, uint table, ulong id, uint dataId, object? data) where T : BaseObject
    {
        // Row and attribute are obtained before the object is created, so a missing row or
        // attribute leaves no half-made object registered.
        if (DataManager.getSingletonPtr().getData(table, dataId) is not { } row)
        {
            Exception.GE_EXCEPT(ERR_ITEM_NOT_FOUND, $"{type} data with id '{dataId}' not found.", $"World::create{type}");
            return null;
        }

        if (row.create(dataId) is not Attribute attribute)
        {
            Exception.GE_EXCEPT(ERR_INTERNAL_ERROR, $"{type} attribute with id '{dataId}' is null!", $"World::create{type}");
            return null;
        }

        if (create<T>(type, id, data) is not { } obj) return null;

        // Set before row.apply, so the object already has its attribute when the row is applied to
        // it.
        obj.setAttribute(attribute);
        row.apply(obj);
        return obj;
    }

    T? search<T>(string type, Func<T, bool> fits, string criterion, string source) where T : BaseObject
    {
        // Scans in order of creation and returns the first match. Unlike the getters by id, it
        // reports a miss through GE_EXCEPT.
        var found = objectMgr.getObjectCollection(type).Values.OfType<T>().FirstOrDefault(fits);
        if (found == null)
            Exception.GE_EXCEPT(ERR_ITEM_NOT_FOUND, $"{type} with {criterion} not found.", source);
        return found;
    }

    static T? attachRepresent<T>(T? obj, string type, string resName) where T : SceneObject
    {
        // The checks run from left to right, so the platform isn't asked for a representation if
        // creation failed or there is no resource name. An object without one is still returned
        // and usable.
        if (obj == null || string.IsNullOrEmpty(resName) || Engine.platform.createRepresent(type, resName) is not { } represent)
            return obj;

        represent.setParent(obj);
        obj.setRepresent(represent);
        return obj;
    }
}
