namespace UI;

public class UIHeroRebornDetailsData : PopupData
{
    /// <summary>The hero after the rebirth, from the preview.</summary>
    public HeroData virtualHeroData = null!;
}

public sealed class UIHeroRebornSkillLvUpData : UIHeroRebornDetailsData;

/// <summary>Asks before a rebirth: a level that costs stones, too.</summary>
[Popup("Hero/UIHeroRebornDetails")]
public class UIHeroRebornDetails : HeroChange<HeroLvlUpAck>
{
    public override int PanelId { get; set; } = 46;

    protected override string ButtonPath => "Root/RebornButton";
    protected override HeroData Then => ((UIHeroRebornDetailsData)Data!).virtualHeroData;

    bool IsCastleTooLow => LSkill.I.GetMainCityLevel() < Step?.CastleLvLimit;

    CR8HeroLv? Step => CH<CR8HeroLv>.I(Now?.Level ?? 0);

    protected override void RegisterEvent()
    {
        base.RegisterEvent();
        EventMgr.RegisterEvent(TEventType.RefreshAssetAck, ShowCosts, this);
    }

    protected override void OnShown()
    {
        base.OnShown();
        ShowCosts();
    }

    protected override void Agree()
    {
        if (Step is not { } step) return;

        if (IsCastleTooLow)
        {
            Close();
            TaskUtils.JumpToEra(UIEra.eEraWidgetType.Tech);
        }
        else if (step.UpGradeCost.Find(IsMissing) is { } missing)
        {
            HeroSupply.OfferMore(missing.Id);
        }
        else
        {
            Ask(new HeroLvlUpReq { heroID = Then.HeroId, upLv = step.Id + 1 });
        }
    }

    static bool IsMissing(CValTypId_isi cost) => PlayerAssetsMgr.I.GetAssetCountByTypID(cost.Typ, cost.Id) < cost.Val;

    void ShowCosts()
    {
        var limit = sceneObject.Get<Text>($"{ButtonPath}/LimitTx");
        limit.SceneObject.Active = IsCastleTooLow;
        limit.Value = LocalizationMgr.Format("ERRCODE_unionwaroccupylimitlevel", Step?.CastleLvLimit ?? 0);

        foreach (var (index, cost) in (Step?.UpGradeCost ?? []).Take(2).Index())
        {
            var label = sceneObject.Get<Text>($"{ButtonPath}/Costs/NumText{index + 1}");
            label.Value = $"{cost.Val}";
            label.Color = Theme.Color(IsMissing(cost) ? "bad" : "ink");
        }
    }
}

/// <summary>The same for a rebirth that brings a skill to its next level.</summary>
[Popup("Hero/UIHeroRebornSkillLvUp")]
public sealed class UIHeroRebornSkillLvUp : UIHeroRebornDetails
{
    public override int PanelId { get; set; } = 64;

    protected override void OnShown()
    {
        base.OnShown();
        RisingSkills.ShowFirst(sceneObject.Child("Root/SkillNode"), Now, Then.Level);
    }
}

public sealed class UIHeroRebornSuccData : PopupData
{
    public cspb.HeroData servHeroData = null!;
}

/// <summary>A hero after its rebirth.</summary>
[Popup("Hero/UIHeroRebornSucc")]
public sealed class UIHeroRebornSucc : HeroResult
{
    int skillBaseId;

    public override int PanelId { get; set; } = 47;

    protected override long HeroId => ((UIHeroRebornSuccData)Data!).servHeroData.heroId;

    protected override void OnShown()
    {
        base.OnShown();
        skillBaseId = RisingSkills.Show(sceneObject.Child("Root/Content/Skill"), Now?.Before, Now?.Level ?? 0);
    }

    protected override void OnClosed()
    {
        EventMgr.FireEvent(TEventType.HeroLevelUpComplete, HeroId);
        if (skillBaseId > 0) EventMgr.FireEvent(TEventType.HeroSkillLvUpPlay, skillBaseId);
    }
}

/// <summary>The skills that a new level of the hero brings forward, on a node with two cards. It is hidden if none rises.</summary>
static class RisingSkills
{
    /// <summary>Shows the first one: a new skill on one card, a known one as it was and, on the other card, as it will be.</summary>
    public static void ShowFirst(SceneObject node, HeroData? before, int newLevel)
    {
        var rising = Between(before, newLevel);
        node.Active = rising is not [];
        if (rising is not [var skill, ..]) return;

        int level = skill.LevelAt(newLevel);
        bool isNew = level == 1;
        Fill(node.Child("Item1"), skill, level, NameOf(isNew ? level : level - 1), isNew);
        node.Child("Item2").Active = !isNew;
        if (!isNew) Fill(node.Child("Item2"), skill, level, NameOf(level), isNew);
    }

    /// <summary>Up to two, each as it was and as it will be. Gives the base id of the first one; 0 if none rises.</summary>
    public static int Show(SceneObject node, HeroData? before, int newLevel)
    {
        var rising = Between(before, newLevel);
        node.Active = rising is not [];
        UIHelper.FillSlots(UIHelper.NumberedNodes(node, "Item", 2), rising, (item, skill) =>
        {
            int was = skill.LevelAt(before!.Level);
            int level = skill.LevelAt(newLevel);
            Fill(item, skill, level, was < 1 ? NameOf(level) : $"{NameOf(was)} > {NameOf(level)}", isNew: was < 1);
        });
        return rising.FirstOrDefault().BaseId;
    }

    static List<HeroSkill> Between(HeroData? before, int newLevel) => before?.HeroCfg is { } row
        ? [.. HeroSkill.AllOf(row).Where(skill => skill.LevelAt(before.Level) < skill.LevelAt(newLevel))]
        : [];

    static string NameOf(int level) => LocalizationMgr.Get($"Hero_Skill_Level{level}");

    /// <param name="level">Gives the name and the picture.</param>
    static void Fill(SceneObject item, HeroSkill skill, int level, string levelText, bool isNew)
    {
        var (name, icon) = skill.Look(level) ?? ("", $"skill {skill.BaseId}");
        UIHelper.SetImage(item.Get<Image>("Icon"), icon, "HeroSkill");
        item.Get<Text>("SkillNameText").Value = name;
        item.Get<Text>("SkillLevelText").Value = levelText;
        item.Child("NewBg").Active = isNew;
    }
}
