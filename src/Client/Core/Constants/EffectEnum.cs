/*
 * Names the effect ids as plain int constants. Despite its name, the class is no enum, so an id
 * needs no cast, but the compiler doesn't check that a number is one of them. The ids have gaps
 * and aren't in strict order, and two pairs of names share a value. Look for a free id in the
 * whole list, not just after the last line.
 */
namespace Config;

/// <summary>Ids of the effects for buildings and objects on the map.</summary>
public static class EffectEnum
{
    public const int BUILD_START = 15120001;
    public const int BUILD_SUCCESS = 15120002;
    public const int IDLE_TIPS = 15120003;
    public const int BUILD_CONTINUE = 15120004;
    public const int CLICK_FEEDBACK = 15120005;
    public const int BUILD_UNLOCK = 15120006;
    public const int POWER_UP = 15120007;
    public const int FOOD_COLLECT = 15120008;
    public const int MOTO_COLLECT = 15120009;
    public const int SKILL_RELEASE_TIPS = 15120010;
    public const int SOLDIER_DEAD = 15120011;
    public const int FIGHT_WIN = 15120012;
    public const int FIGHT_LOSE = 15120013;
    public const int TROOP_SMOKE = 15120014;
    public const int TROOP_SELECT = 15120015;
    public const int MoveCityBegin = 15120016;
    public const int MoveCityEnd = 15120017;
    public const int OilCollect = 15120018;
    public const int IronCollect = 15120019;
    public const int EnergyCollect = 15120020;
    public const int ChariotCollect = 15120021;
    public const int TankCollect = 15120022;
    public const int AircraftCollect = 15120023;
    public const int MoveCityTips = 15120024;
    public const int CityShield = 15120025;
    public const int HospitalHealContinue = 15120026;
    /// <summary>
    /// The number 15120027 is skipped before this one, and 15120035 further down, so looping from
    /// the first id to the last would also produce numbers without a name here.
    /// </summary>
    public const int TrainingAircraft = 15120028;
    public const int TrainingChariot = 15120029;
    public const int TrainingTank = 15120030;
    public const int TrainingMoto = 15120031;
    public const int TrainingDefense = 15120032;
    public const int UseSkillHead = 15120033;
    public const int SkillHitHead = 15120034;
    public const int WallBurning = 15120036;
    /// <summary>
    /// Out of sequence: the next line goes on with 15120037.
    /// </summary>
    public const int WallExtinguishing = 15120059;
    public const int PillBoxCollect = 15120037;
    public const int FlakCannonCollect = 15120038;
    public const int AntiTankGunCollect = 15120039;
    public const int BuildingDust = 15120040;
    public const int BuildingUpgrade = 15120041;
    public const int BuildingFloating = 15120042;
    public const int BuildingRemove = 15120043;
    public const int BuildingFinish = 15120044;
    public const int TransferConvoy = 15120045;
    public const int TransferTrain = 15120046;
    /// <summary>
    /// Same id as TransferConvoy. Changing the effect behind 15120045 affects users of both names.
    /// </summary>
    public const int GatherRssEff = 15120045;
    /// <summary>
    /// Same id as TransferTrain, so the two can't be separate cases in one switch.
    /// </summary>
    public const int BuildingIdle = 15120046;
    public const int BuildingFloatingSmall = 15120061;
    public const int Researching = 15120062;
}
