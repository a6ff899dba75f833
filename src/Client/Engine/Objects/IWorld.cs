/*
 * Gives callers one entry point to players, npcs, items and scene objects; World implements it.
 * The overloads without an id pass 0: createNpc(5, null) becomes createNpc(0, 5, null), and World
 * then has ObjectManager generate the id. As default interface methods, they can be called through
 * an IWorld reference, but not through a variable of type World.
 */
namespace GameEngine;

/// <summary>
/// Creates, finds and destroys the engine's objects. If an id is 0, the engine picks one. If an object can't be created, logs an
/// error and returns null.
/// </summary>
public interface IWorld
{
    Player? createPlayer(uint dataId, object? data) => createPlayer(0, dataId, data);
    Player? createPlayer(ulong id, uint dataId, object? data);
    Player? createPlayer(string type, string resName, object? data) => createPlayer(0, type, resName, data);
    Player? createPlayer(ulong id, string type, string resName, object? data);
    void destroyPlayer(ulong id);
    Player? getPlayer(ulong id);
    Player? getPlayerByDogId(uint id);

    Npc? createNpc(uint dataId, object? data) => createNpc(0, dataId, data);
    Npc? createNpc(ulong id, uint dataId, object? data);
    Npc? createNpc(string type, string resName, object? data) => createNpc(0, type, resName, data);
    Npc? createNpc(ulong id, string type, string resName, object? data);
    void destroyNpc(ulong id);
    Npc? getNpc(ulong id);
    Npc? getNpcByDogId(uint id);
    /// <summary>
    /// Several npcs can share a data id. World returns the first created of those still registered.
    /// </summary>
    Npc? getNpcByDataId(uint id);
    /// <summary>
    /// Takes id and type from the character itself, so the caller needn't know which kind it is.
    /// </summary>
    void destroyCharacter(Character character);

    Item? createItem(uint dataId, object? data) => createItem(0, dataId, data);
    Item? createItem(ulong id, uint dataId, object? data);
    Item? createItem(string type, string resName, object? data) => createItem(0, type, resName, data);
    Item? createItem(ulong id, string type, string resName, object? data);
    void destroyItem(ulong id);
    Item? getItem(ulong id);

    SceneObject? createSceneObject(string type, string resName, object? data) => createSceneObject(0, type, resName, data);
    SceneObject? createSceneObject(ulong id, string type, string resName, object? data);
    void destroySceneObject(ulong id);
    SceneObject? getSceneObject(ulong id);

    LevelInstance? getCurrentLevelInstance();
    void setCurrentLevelInstance(LevelInstance? level);
}
