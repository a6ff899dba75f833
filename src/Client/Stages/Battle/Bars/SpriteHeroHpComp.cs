/*
 * Init finds the bar, tag and anchor under the model, and the other methods then write to the
 * parts it stored. Until Init succeeds, those fields are null and the calls change nothing on
 * screen. Values and visibility are separate: updating the level or the tag's texts doesn't show
 * them.
 */
using Dizi.Game.Sprite;

namespace Dizi.Game.Comp;

/// <summary>The health bar and level on a hero's model, and the name tag that is shown while the hero is dragged.</summary>
public sealed class SpriteHeroHpComp : HealthBarComp
{
    SceneObject? bar, info;
    Slider? slider;
    Text? levelText;

    TActor actor => (TActor)owner;
    SpriteData Data => actor.Data;

    public override void Init(SceneObject model)
    {
        if (model.FindChild("Hp") is not { } root || model.FindChild("Anim/HpPos") is not { } anchor)
        {
            // The message contains the model's path, so each faulty model is logged once.
            BattleAssets.Report($"初始化血条组件失败 {actor.LoadComp.currShowModelPath}");
            return;
        }

        var follower = root.Get<UpdateHeroHpRotPosByObject>();
        follower.SetFollowObj(anchor);
        follower.SetFollowCameraRot(GameInstance.MainCamera, enable: true);

        bar = root.Child("HpBar");
        info = root.Child("Info");

        bool isOwn = Data.SpriteCamp == SpriteCampEnum.CAMP_SELF;
        bar.Child("Green").Active = isOwn;
        bar.Child("Red").Active = !isOwn;

        var shown = bar.Child(isOwn ? "Green" : "Red");
        // Only the half for the unit's camp is kept, so later updates never reach the other. The
        // bar may still be hidden by an earlier Reset, hence the search through inactive objects.
        slider = shown.FindBelow<Slider>(inactive: true);
        levelText = shown.FindBelow<Text>(inactive: true);

        // Needs the slider and level text found above. The root is activated last, when bar and
        // tag are already hidden, so neither flashes up.
        Reset();
        ShowInfo(false);
        root.Active = true;
    }

    public override void Reset()
    {
        slider.Alive?.Value = 1;
        UpdateLevel();
        ShowHp(false);
    }

    /// <summary>Updates the value of the bar. The bar itself only appears at the start of the fight.</summary>
    public override void UpdateHp()
    {
        slider.Alive?.Value = Data.HpRatio;
        if (Data.IsKilled) ShowHp(false);
    }

    public override void ShowHp(bool active) => bar.Alive?.Active = active;
    public void ShowInfo(bool active) => info.Alive?.Active = active;

    public void UpdateLevel()
    {
        // If the army doesn't contain the hero, the previous text stays.
        if (Data.SourcePlayerArmyData.GetHeroById(Data.HeroID) is { } hero)
            levelText.Alive?.Value = $"{hero.Level}";
    }

    public void UpdateInfo()
    {
        if (info == null || Data.SourcePlayerArmyData.GetHeroById(Data.HeroID) is not { } hero) return;

        info.Get<Text>("ImageLevel/Text").Value = $"{hero.Level}";
        info.Get<Text>("ImageName/Text").Value = LocalizationMgr.Get(CH<CR8Hero>.I(hero.ModelId)?.Name ?? "");
    }
}
