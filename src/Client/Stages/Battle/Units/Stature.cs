using static Dizi.Game.Sprite.SpriteConfig;

namespace Dizi.Game.Sprite;

/// <summary>
/// Shows who is stronger: a soldier is drawn the larger, the more he can do and bear beside the strongest enemy. It is only for the eye.
/// All else, from hits to the places of bullets, goes by the model, which never grows.
/// </summary>
static class Stature
{
    const float SizeOfStrongestEnemy = 1.15f;

    /// <summary>The limits for everybody's size.</summary>
    const float Least = .68f, Most = 1.2f;

    /// <summary>The limit for soldiers who share a cell. Larger ones would hide those behind them, and each other's marks.</summary>
    const float MostInGroup = 1.08f;

    /// <summary>The smallest stand on which one can still count the marks.</summary>
    const float LeastStand = .85f;

    /// <summary>A soldier who is twice as strong is this much larger.</summary>
    const float GrowthOfDouble = 1.08f;

    /// <summary>How much larger the enemies are before a fight, since they stand far away and would look weaker than they are.</summary>
    const float FarAway = 1.2f;

    /// <summary>The number of enemies who would hide each other, and are drawn no larger for standing far away.</summary>
    const int Crowd = 25;

    /// <summary>How many soldiers can fight before they hide each other. If there are more, all are drawn smaller.</summary>
    const float RoomInFight = 22;

    /// <summary>The smallest share of their size to which a crowd shrinks soldiers.</summary>
    const float LeastInFight = .78f;

    /// <summary>The time in which the camera comes down to both armies.</summary>
    const float SecondsToMeet = 1;

    /// <summary>The strength of the strongest enemy soldier.</summary>
    static float strongest;

    /// <summary>How much larger the enemies are now, for standing far away.</summary>
    static float enemyZoom = 1;

    /// <summary>The <see cref="enemyZoom"/> with which they wait for the fight.</summary>
    static float zoomBeforeFight = 1;

    /// <summary>How much smaller soldiers are now, so that all have room in the fight.</summary>
    static float soldierZoom = 1;

    static IEnumerable<TActor> Enemies => SpriteManager.I[SpriteCampEnum.CAMP_ENEMY].Active;

    static IEnumerable<TActor> All => Enemies.Concat(SpriteManager.I[SpriteCampEnum.CAMP_SELF].Active);

    /// <summary>Called when new enemies stand on the field. Both sides are measured by them.</summary>
    public static void MeasureByEnemies()
    {
        strongest = Enemies.Where(unit => !unit.Data.IsHero).Select(StrengthOf).DefaultIfEmpty().Max();
        zoomBeforeFight = Enemies.Count() < Crowd ? FarAway : 1;
        enemyZoom = zoomBeforeFight;
        soldierZoom = 1;
        foreach (var unit in All) Resize(unit);
    }

    /// <summary>Called when the fight begins. The enemies are no longer far away, and all must find room.</summary>
    public static void ShrinkForFight()
    {
        int fighters = Math.Max(1, All.Count(unit => unit.IsStanding));
        float zoomInFight = Math.Clamp(RoomInFight / fighters, LeastInFight, 1);
        Tween.Run(GameInstance.EnemySpriteRootTran, SecondsToMeet, time =>
        {
            enemyZoom = float.Lerp(zoomBeforeFight, 1, time);
            soldierZoom = float.Lerp(1, zoomInFight, time);
            foreach (var unit in All) Resize(unit);
        });
    }

    public static void Resize(TActor unit)
    {
        float size = SizeOf(unit) * (unit.Data.SpriteCamp == SpriteCampEnum.CAMP_ENEMY ? enemyZoom : 1);
        float stand = SizeOfStand(unit, size);
        float zoom = unit.Data.IsHero ? 1 : soldierZoom;
        foreach (var figure in unit.LoadComp.GoChar.AllBelow<SpriteRenderer>(inactive: true))
            figure.Zoom = zoom * (figure.SceneObject.Name == "Shadow" ? stand : size);
    }

    /// <summary>As large as the soldier, but its marks must be readable, and in a group it mustn't cover those of others.</summary>
    static float SizeOfStand(TActor unit, float size) => Math.Max(LeastStand, IsInGroup(unit) ? Math.Min(size, 1) : size);

    static float SizeOf(TActor unit)
    {
        if (unit.Data.IsHero || strongest <= 0) return 1;

        float doublings = MathF.Log2(StrengthOf(unit) / strongest);
        float size = SizeOfStrongestEnemy * MathF.Pow(GrowthOfDouble, doublings);
        return Math.Clamp(size, Least, IsInGroup(unit) ? MostInGroup : Most);
    }

    static bool IsInGroup(TActor unit) => unit.Data.ArmyTable.ArmyCount > 1;

    static float StrengthOf(TActor unit) =>
        MathF.Sqrt((float)unit.Data.GetAttribute(SPRITE_MAX_HP) * unit.Data.GetAttribute(SPRITE_ATK));
}
