using static Dizi.Game.Sprite.SpriteConfig;

namespace Dizi.Game.Sprite;

/// <summary>
/// Shows the strength of soldiers by their size, in comparison to the strongest enemy. This is only visual: hits and the positions of
/// bullets depend on the model, which isn't scaled here.
/// </summary>
static class UnitScaling
{
    const float StrongestEnemySize = 1.15f;

    /// <summary>Limits of <see cref="SizeOf"/>.</summary>
    const float MinScale = .68f, MaxScale = 1.2f;

    /// <summary>
    /// The upper limit for kinds of soldiers that share a cell. If they were larger, they would hide the units behind them, and each
    /// other's marks.
    /// </summary>
    const float MaxInGroup = 1.08f;

    /// <summary>Minimum size of a stand outside a crowded fight, at which its marks can still be counted.</summary>
    const float MinStandSize = .85f;

    /// <summary>Factor for the size of a soldier that is twice as strong.</summary>
    const float GrowthPerDoubling = 1.08f;

    /// <summary>Factor for the enemies' size before a fight. They are far away, and would otherwise look weaker than they are.</summary>
    const float DistantEnemyScale = 1.2f;

    /// <summary>If there are at least this many enemies, they aren't enlarged before a fight, since they would hide each other.</summary>
    const int CrowdSize = 25;

    /// <summary>Number of units that can fight without hiding each other. If there are more, all soldiers are drawn smaller.</summary>
    const float FightCapacity = 22;

    /// <summary>Minimum factor for the size of soldiers in a crowded fight.</summary>
    const float MinFightScale = .78f;

    /// <summary>Duration of the size change at the start of a fight, in seconds.</summary>
    const float ResizeSeconds = 1;

    /// <summary>The strength of the strongest enemy soldier.</summary>
    static float strongest;

    /// <summary>Current factor for the enemies' size, since they are far away before a fight.</summary>
    static float enemyZoom = 1;

    /// <summary>Value of <see cref="enemyZoom"/> before the fight.</summary>
    static float zoomBeforeFight = 1;

    /// <summary>Current factor for the size of all soldiers, which creates enough room in a crowded fight.</summary>
    static float soldierZoom = 1;

    static IEnumerable<TActor> Enemies => SpriteManager.I[SpriteCampEnum.CAMP_ENEMY].Active;

    static IEnumerable<TActor> All => Enemies.Concat(SpriteManager.I[SpriteCampEnum.CAMP_SELF].Active);

    /// <summary>Called when there are new enemies. The sizes of both sides are based on their strength.</summary>
    public static void ResizeForEnemies()
    {
        strongest = Enemies.Where(unit => !unit.Data.IsHero).Select(StrengthOf).DefaultIfEmpty().Max();
        zoomBeforeFight = Enemies.Count() < CrowdSize ? DistantEnemyScale : 1;
        enemyZoom = zoomBeforeFight;
        soldierZoom = 1;
        foreach (var unit in All) Resize(unit);
    }

    /// <summary>Called when the fight begins. Enemies are no longer enlarged, and soldiers shrink if there are too many.</summary>
    public static void ShrinkForFight()
    {
        int fighters = Math.Max(1, All.Count(unit => unit.IsStanding));
        float zoomInFight = Math.Clamp(FightCapacity / fighters, MinFightScale, 1);
        Tween.Run(GameInstance.EnemySpriteRootTran, ResizeSeconds, progress =>
        {
            enemyZoom = float.Lerp(zoomBeforeFight, 1, progress);
            soldierZoom = float.Lerp(1, zoomInFight, progress);
            foreach (var unit in All) Resize(unit);
        });
    }

    public static void Resize(TActor unit)
    {
        float size = SizeOf(unit) * (unit.Data.SpriteCamp == SpriteCampEnum.CAMP_ENEMY ? enemyZoom : 1);
        float stand = StandSizeOf(unit, size);
        float zoom = unit.Data.IsHero ? 1 : soldierZoom;
        foreach (var figure in unit.LoadComp.GoChar.AllBelow<SpriteRenderer>(inactive: true))
            figure.Zoom = zoom * (figure.SceneObject.Name == "Shadow" ? stand : size);
    }

    /// <summary>
    /// Returns the size of a soldier's stand. It is that of the soldier, but large enough to read the marks, and in a group small enough
    /// not to cover those of others.
    /// </summary>
    static float StandSizeOf(TActor unit, float size) => Math.Max(MinStandSize, IsInGroup(unit) ? Math.Min(size, 1) : size);

    static float SizeOf(TActor unit)
    {
        if (unit.Data.IsHero || strongest <= 0) return 1;

        float doublings = MathF.Log2(StrengthOf(unit) / strongest);
        float size = StrongestEnemySize * MathF.Pow(GrowthPerDoubling, doublings);
        return Math.Clamp(size, MinScale, IsInGroup(unit) ? MaxInGroup : MaxScale);
    }

    static bool IsInGroup(TActor unit) => unit.Data.ArmyTable.ArmyCount > 1;

    static float StrengthOf(TActor unit) =>
        MathF.Sqrt((float)unit.Data.GetAttribute(SPRITE_MAX_HP) * unit.Data.GetAttribute(SPRITE_ATK));
}
