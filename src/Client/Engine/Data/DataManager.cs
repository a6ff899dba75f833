using DataTable = System.Collections.Generic.OrderedDictionary<uint, GameEngine.Data>;

namespace GameEngine;

/// <summary>
/// The engine's tables in memory, by number. They are filled from config rows during the login; rows keep the order in which they are
/// added.
/// </summary>
public sealed class DataManager : Singleton<DataManager>
{
    public const uint
        ID_ITEM = 1010,
        ID_ItemLevel = 1011,
        ID_ItemQuality = 1012,
        ID_ItemUp = 1013,
        ID_ItemCombine = 1014,
        ID_ItemDecompose = 1015,
        ID_PLAYER = 1020,
        ID_PlayerLevel = 1021,
        ID_PlayerUp = 1023,
        ID_NPC = 1030,
        ID_NpcLevel = 1031,
        ID_NpcUp = 1032,
        ID_SkillActive = 1040,
        ID_SkillActiveLevel = 1041,
        ID_SkillPassive = 1240,
        ID_SkillPassiveLevel = 1241,
        ID_BUFF = 1050,
        ID_BuffLevel = 1051,
        ID_LEVEL = 1060,
        ID_COPY = 1061,
        ID_TALK = 1070,
        ID_MISSION = 1080,
        ID_Achieve = 1081,
        ID_GUIDE = 1090,
        ID_Activity = 1100,
        ID_Lang = 1110,
        ID_DAMAGE = 1112,
        ID_Robot = 1120,
        ID_Tip = 1130,
        ID_Drop = 1140,
        ID_KEYWORD = 1180,
        ID_OPERATION = 1190,
        ID_AI = 1300,
        ID_Shop = 1400,
        ID_RedPoint = 1500;

    static readonly Dictionary<uint, string> dataNameList = new()
    {
        [ID_ITEM] = "Item",
        [ID_ItemLevel] = "ItemLevel",
        [ID_ItemQuality] = "ItemQuality",
        [ID_ItemUp] = "ItemUp",
        [ID_ItemCombine] = "ItemCombine",
        [ID_ItemDecompose] = "ItemDecompose",
        [ID_PLAYER] = "Player",
        [ID_PlayerLevel] = "PlayerLevel",
        [ID_PlayerUp] = "PlayerUp",
        [ID_NPC] = "NPC",
        [ID_NpcLevel] = "NpcLevel",
        [ID_NpcUp] = "NpcUp",
        [ID_SkillActive] = "SkillActive",
        [ID_SkillActiveLevel] = "SkillActiveLevel",
        [ID_SkillPassive] = "SkillPassive",
        [ID_SkillPassiveLevel] = "SkillPassiveLevel",
        [ID_BUFF] = "Buff",
        [ID_BuffLevel] = "BuffLevel",
        [ID_LEVEL] = "Level",
        [ID_COPY] = "Copy",
        [ID_TALK] = "Talk",
        [ID_MISSION] = "Mission",
        [ID_Achieve] = "Achieve",
        [ID_GUIDE] = "Guide",
        [ID_Activity] = "Activity",
        [ID_Lang] = "Lang",
        [ID_DAMAGE] = "Damage",
        [ID_Robot] = "Robot",
        [ID_Tip] = "Tip",
        [ID_Drop] = "Drop",
        [ID_KEYWORD] = "KeyWord",
        [ID_OPERATION] = "Operation",
        [ID_AI] = "AI",
        [ID_Shop] = "Shop",
    };

    readonly Dictionary<uint, DataTable> dataMap = [];
    readonly Dictionary<string, DataLoader> loaderMap = [];

    /// <summary>Returns null if the table or the row is missing. Only a missing row is logged.</summary>
    public Data? getData(uint index, uint id)
    {
        if (!dataMap.TryGetValue(index, out var table)) return null;
        if (table.TryGetValue(id, out var row)) return row;

        LogManager.writeError($"Cannot find data with id {id} in table {nameOf(index)}");
        return null;
    }

    /// <summary>Returns a table to which callers can add rows. Creates it if necessary.</summary>
    public DataTable getDataList(uint index) => dataMap.GetOrAdd(index);

    /// <summary>
    /// Creates an empty table for the caller to fill. Returns null if it exists already, or if there is no loader for the file's extension.
    /// </summary>
    public DataTable? load<T>(uint index, string filename, bool write = false) where T : Data
    {
        if (!dataMap.ContainsKey(index)) return loaderFor(filename) == null ? null : getDataList(index);

        LogManager.writeError($"Data of index '{nameOf(index)}' already exists.", "DataManager::load");
        return null;
    }

    /// <summary>Saves the table with the loader for the file's extension. Returns false if there is none.</summary>
    public bool save<T>(uint index, string filename, DataTable list, bool write = false) where T : Data
    {
        if (loaderFor(filename) is not { } loader) return false;

        loader.save(list);
        return true;
    }

    /// <summary>Removes the table without destroying its rows.</summary>
    public void unload(uint index) => dataMap.Remove(index);

    public void _registerScriptLoader(DataLoader dl) => loaderMap.Add(dl.getFileExt(), dl);
    public void _unregisterScriptLoader(DataLoader dl) => loaderMap.Remove(dl.getFileExt());
    public DataLoader getLoader(string ext) => loaderMap[ext];

    /// <summary>Destroys all loaders and rows.</summary>
    public void clear()
    {
        foreach (var loader in loaderMap.Values) loader.destroy();
        foreach (var row in dataMap.Values.SelectMany(table => table.Values)) row.destroy();
        loaderMap.Clear();
        dataMap.Clear();
    }

    public override void destroy()
    {
        clear();
        base.destroy();
    }

    DataLoader? loaderFor(string filename)
    {
        StringUtil.splitBaseFilename(filename, out _, out string extension);
        return loaderMap.GetValueOrDefault(extension);
    }

    static string nameOf(uint index) => dataNameList.GetValueOrDefault(index) ?? $"{index}";
}
