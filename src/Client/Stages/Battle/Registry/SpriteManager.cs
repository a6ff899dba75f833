using static Dizi.Game.Sprite.SpriteCampEnum;

namespace Dizi.Game.Sprite;

/// <summary>
/// The units of the battle, in a registry for each camp. In the arena, the opponent's registry takes the place of that of the stage's army.
/// </summary>
public sealed class SpriteManager : SessionIns<SpriteManager>
{
    readonly SpriteController selfSpriteController = new(() => GameInstance.SelfSpriteRootTran);
    readonly SpriteController enemySpriteController = new(() => GameInstance.EnemySpriteRootTran);
    readonly SpriteController imageSpriteController = new(() => GameInstance.ImageSpriteRootTran);
    bool useImageSpriteController;

    public SpriteController EnemySpriteController => useImageSpriteController ? imageSpriteController : enemySpriteController;

    /// <summary>The registry of the camp's units, which is also used to search them.</summary>
    public SpriteController this[SpriteCampEnum camp] => camp == CAMP_SELF ? selfSpriteController : EnemySpriteController;

    public void InitImageSprite() => useImageSpriteController = true;

    public void ReleaseImageSprite()
    {
        useImageSpriteController = false;
        imageSpriteController.DestroyAllSprites();
    }

    /// <summary>Only registers a unit for the data. Use <see cref="SpriteFactory"/> to create one that is ready for use.</summary>
    public T? CreateSprite<T>(SpriteData data) where T : TActor, new() =>
        data.SpriteCamp == CAMP_NONE ? null : this[data.SpriteCamp].CreateSprite<T>(data);

    /// <summary>Makes an idle unit active again, with the data it had.</summary>
    public T? FindIdleSprite<T>(SpriteCampEnum camp, int spriteType) where T : TActor
    {
        var unit = this[camp].GetIdleSprite<T>(spriteType);
        if (unit != null) this[camp].UpdateActiveSprite(unit, unit.Data.Id);
        return unit;
    }

    /// <summary>Hides the unit and keeps it for reuse.</summary>
    public void SetIdleSprite(TActor? unit)
    {
        if (unit != null) RegistryOf(unit).SetIdleSprite(unit);
    }

    /// <summary>Removes the unit from the registry without disposing of it.</summary>
    public void ClearSprite(TActor unit) => RegistryOf(unit).ClearSprite(unit);

    public void ReleaseAllSprite(SpriteCampEnum camp) => this[camp].DestroyAllSprites();
    public void RecoveryActiveSprite(SpriteCampEnum camp) => this[camp].RecoveryActiveSprite();
    public void RecoveryIdleSprite(SpriteCampEnum camp) => this[camp].RecoveryIdleSprite();

    /// <summary>Appends the camp's active units, including those that have fallen.</summary>
    public void GetActorList(SpriteCampEnum camp, List<TActor> into) => into.AddRange(this[camp].Active);

    /// <summary>Appends the camp's units that are standing.</summary>
    public void FindCampAllSprite(SpriteCampEnum camp, List<TActor> into) => this[camp].FindAllActiveSprites(into);
    public TActor? FindSprite(SpriteCampEnum camp, int spriteType, int id) => this[camp].GetActiveSprite(spriteType, id);

    public void AddAreaSprite(SpriteCampEnum camp, SoliderAreaEnum area, TActor unit) => UpdateAreaSprite(camp, area, unit);
    public void UpdateAreaSprite(SpriteCampEnum camp, SoliderAreaEnum area, TActor unit) => this[camp].AddToArea(area, unit);

    public void ClearAreaSprite()
    {
        selfSpriteController.ClearAreaSprite();
        EnemySpriteController.ClearAreaSprite();
    }

    public TActor? FindOtherCampNearSprite(TActor unit) => this[unit.Data.SpriteCamp.Opponent].FindNearTarget(unit);

    /// <summary>One of the unit's opponents who began in that area.</summary>
    public TActor? FindAreaSprite(SoliderAreaEnum area, TActor unit, FindAreaTargetTypeEnum pick) =>
        this[unit.Data.SpriteCamp.Opponent].FindAreaSprite(area, unit, pick);

    /// <summary>Counts the camp's opponents who began in that area, without those that have become idle.</summary>
    public int FindAreaSpriteCount(SpriteCampEnum camp, SoliderAreaEnum area) => this[camp.Opponent].FindAreaSpriteCount(area);

    protected override void OnSessionEnd()
    {
        foreach (var units in (SpriteController[])[selfSpriteController, enemySpriteController, imageSpriteController])
            units.DestroyAllSprites();
    }

    internal void UpdateMapBoxes()
    {
        selfSpriteController.UpdateMapBox();
        EnemySpriteController.UpdateMapBox();
    }

    /// <summary>A level's unit belongs to the level's registry even while an arena army is the enemy.</summary>
    SpriteController RegistryOf(TActor unit) =>
        unit.Data.SpriteSource == SpriteSourceType.Level ? enemySpriteController : this[unit.Data.SpriteCamp];
}
