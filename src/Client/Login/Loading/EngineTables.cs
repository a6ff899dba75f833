using GameEngine;

namespace GameState;

/// <summary>Fills the logic engine's tables from the config tables, and starts the engine.</summary>
static class EngineTables
{
    /// <summary>Player properties that the condition of a red dot can use, such as "gift12" or "reward7".</summary>
    static readonly (string Prefix, int FirstId, Func<int, int> StateOf)[] namedProperties =
        [("gift", 50_000, RedShop.StateOfGift), ("reward", 60_000, RedShop.StateOfReward)];

    /// <summary>The properties that conditions actually use, by id.</summary>
    static readonly Dictionary<int, (string Name, Func<int> State)> watched = [];

    public static void InitData()
    {
        DataManager.getSingletonPtr().clear();
        watched.Clear();
        AddHeroes();
        AddSoldiers();
        foreach (var row in CH<CR8RedPoint>.RawList()) Add(DataManager.ID_RedPoint, ToRedPoint(row));
        AddWatched();

        Engine.getSingletonPtr().start();
        RedPointManager.getSingletonPtr().addListener(new RedShop(watched.ToDictionary(entry => entry.Key, entry => entry.Value.State)));
    }

    /// <summary>Returns the id of a property used in a condition, and starts watching it. Returns 0 for unknown names.</summary>
    internal static int convertProperty(string id, bool isItem, ref DamageRuleType type)
    {
        type = DamageRuleType.DR_Character;
        foreach (var (prefix, firstId, stateOf) in namedProperties)
        {
            if (!id.StartsWith(prefix) || !int.TryParse(id.AsSpan(prefix.Length), out int number)) continue;

            int property = firstId + number;
            watched[property] = (id, () => stateOf(number));
            return property;
        }

        return 0;
    }

    /// <summary>Adds the watched properties to the player.</summary>
    static void AddWatched()
    {
        if (LPlayer.I.getPlayer()?.getAttribute() is not { } attributes) return;

        foreach (var (property, (name, _)) in watched)
            if (attributes.getProperty(property) == null) attributes.addProperty(property, name, 0);
    }

    static void AddHeroes()
    {
        foreach (var hero in CH<CR8Hero>.RawList())
        {
            Add(DataManager.ID_ITEM, new DataItem((uint)hero.Id));
            foreach (var level in CH<CR8HeroLv>.RawList())
                Add(DataManager.ID_ItemLevel, new DataItemLevel((uint)hero.Id, level.Id));
        }
    }

    static void AddSoldiers()
    {
        foreach (var army in CH<CArmy>.RawList())
            Add(DataManager.ID_ITEM, new DataItem((uint)army.Id));
        foreach (var level in CH<CArmyLevel>.RawList())
            Add(DataManager.ID_ITEM, new DataItemLevel((uint)level.Id, level.CityLevel));
    }

    static DataRedPoint ToRedPoint(CR8RedPoint row)
    {
        var dot = new DataRedPoint((uint)row.Id);
        dot.setData(row);
        dot.setPreId(row.PreId);
        dot.setUIName(row.UI);
        dot.setPath(row.Path);
        if (row.Offset is [var x, var y, ..]) dot.setOffset(x, y);
        RuleSerializer.parsePassiveConditions(
            CharacterRelation.CR_Myself, row.Condition, "", dot.getConditionGroups(), convertProperty, $"red dot {row.Id}");
        return dot;
    }

    /// <summary>If two records have the same key, the first one is kept.</summary>
    static void Add(uint list, Data record) => DataManager.getSingletonPtr().getDataList(list).TryAdd(record.getId(), record);
}
