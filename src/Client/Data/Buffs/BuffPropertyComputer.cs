using static Config.BuffProperty;
using BuffInfo = Logic.BuffMgr.BuffInfo;

namespace Logic;

/// <summary>How the summed buffs of a property act on its base value.</summary>
public static class BuffPropertyComputer
{
    public const float Inv10000 = .0001f;

    const string Plain = "int";

    public static float Compute(BuffProperty prop, List<BuffInfo> categoryList, double baseValue) => prop switch
    {
        bp_building_upgrade or bp_study_speed or bp_healing_speed or bp_city_def_weapon_speed
            or bp_infantry_training_speed or bp_cacalry_training_speed or bp_siege_car_training_speed or bp_archer_training_speed
            or bp_stamina_restore_speed or bp_energy_recover_speed_pct => TimeComputer(categoryList, baseValue),
        bp_transport_tax or bp_repair_consumption_pct or bp_spd_to_uranium or bp_all_soldier_speed => TaxComputer(categoryList, baseValue),
        _ => DefaultComputer(categoryList, baseValue),
    };

    /// <summary>Plain amounts are added first, then the percentages apply.</summary>
    public static float DefaultComputer(List<BuffInfo> sums, double baseValue) =>
        (float)((baseValue + Sum(sums, Plain)) * (1 + Sum(sums, BuffMgr.Percent) * Inv10000));

    /// <summary>A duration under speed-ups: 100 % halves it.</summary>
    public static float TimeComputer(List<BuffInfo> sums, double baseValue)
    {
        double speed = 1;
        foreach (var sum in sums)
        {
            if (FormatOf(sum) is { Typ: BuffMgr.Percent } format)
                speed = PublicFunc.Round(speed + sum.value * Inv10000, format.Precision + 2);
        }

        return (float)(speed > 0 ? baseValue / speed : baseValue);
    }

    /// <summary>Returns the total of the buffs alone, regardless of the base value.</summary>
    public static float TaxComputer(List<BuffInfo> sums, double baseValue) => Sum(sums, Plain) + Sum(sums, BuffMgr.Percent) * Inv10000;

    static int Sum(List<BuffInfo> sums, string format) => sums.Where(sum => FormatOf(sum)?.Typ == format).Sum(sum => sum.value);

    static CTypPrecision_si? FormatOf(BuffInfo sum) => CH<CBuffCategory>.I(sum.category)?.ValFormat;
}
