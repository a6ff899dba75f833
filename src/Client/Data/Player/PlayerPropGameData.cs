using GameEngine;
using Attribute = GameEngine.Attribute;

namespace Game.Data;

/// <summary>Types of bonuses that affect the merge field.</summary>
public enum PropTypeEnum
{
    NONE, MONSTER_MOVE_SPEED, MONSTER_HURT_ADD, MONSTER_HP_REDUCE, MONSTER_ATTACK_REDUCE, SOLDIER_ATTACK_ADD, SOLDIER_ATTACK_SPEED_ADD,
    SOLDIER_LEVEL_ADD, HERO_HURT_REDUCE, HERO_ATTACK_ADD, MONSTER_ATTACK_SPEED = 1000,
}

/// <summary>The player's bonuses, by the ids of <see cref="CBuffProperty"/>. Fractions are transmitted in ten-thousandths.</summary>
public sealed class PlayerPropGameData
{
    public const double FloatRatio = 10000;

    /// <summary>Bonuses with smaller ids are kept even if the server's next list doesn't contain them.</summary>
    const int FirstTransientId = 1000;

    static Attribute Bonuses => LPlayer.I.getBuffAttribute();

    /// <summary>A bonus in the server's format, with fractions in ten-thousandths.</summary>
    public static double Bonus(int id) => PlayerGameData.I.PropData.GetPropValue(id, isReal: false);

    public void UpdatePropInfo(IReadOnlyDictionary<int, double> dic)
    {
        foreach (var (id, property) in Bonuses.getPropertyList())
        {
            if (id >= FirstTransientId && !dic.ContainsKey(id))
                property.recover();
        }

        foreach (var (id, value) in dic)
        {
            if (Unknown.RowOrReport<CBuffProperty>(id) is not { } row) continue;
            if (row.ValueType != 0 && value < 1)
                D.Error("Property value is error: {0}[{1}] = {2}", id, row.Comment, value);

            SetBonus(Bonuses.getProperty(id) ?? AddProperty(Bonuses, row), value);
            SetBonus(LPlayer.I.getPlayer()?.getAttribute()?.getProperty(id), value);
        }
    }

    /// <param name="isReal">Whether to return fractions as 0.15 instead of 1500.</param>
    public double GetPropValue(int id, bool isReal = false) => id > 0 ? GetPropValue(Bonuses.getProperty(id), isReal) : 0;

    /// <inheritdoc cref="GetPropValue(int, bool)"/>
    public double GetPropValue(PropertyBase? prop, bool isReal = false) => prop switch
    {
        Property<long> integer => integer.get(),

        // Rounded, to return 3 instead of 2.9999999999999996.
        Property<double> fraction => isReal ? fraction.get() : Math.Round(fraction.get() * FloatRatio, 6),
        _ => 0,
    };

    /// <summary>The sum of the bonuses of a kind that apply to <paramref name="type"/>, fractions in ten-thousandths.</summary>
    public double GetPropInfo(PropTypeEnum propType, int type)
    {
        if (propType == PropTypeEnum.NONE || !LSwitchMgr.I.IsFunctionOpen(SwitchConfig.BuffProperty_Tower)) return 0;

        double sum = 0;
        foreach (var property in Bonuses.getPropertyList().Values)
        {
            if (property.getData() is not CBuffProperty row || row.PropertyType != (int)propType) continue;
            if (row.PropertyParam == 0 || row.PropertyParam == type) sum += GetPropValue(property);
        }

        return sum;
    }

    internal static PropertyBase? AddProperty(Attribute set, CBuffProperty row)
    {
        var group = set.getPropertyGroup();
        PropertyBase? property = row.ValueType == 0
            ? group.addProperty(row.Id, row.Comment, 0L)
            : group.addProperty(row.Id, row.Comment, 0d);
        property?.setData(row);
        return property;
    }

    static void SetBonus(PropertyBase? property, double bonus)
    {
        if (property is Property<long> integer) integer.set((long)(integer.get(isInit: true) + bonus));
        if (property is Property<double> fraction)
            fraction.set(fraction.get(isInit: true) + bonus / FloatRatio);
    }
}
