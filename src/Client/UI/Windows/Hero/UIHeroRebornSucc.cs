namespace UI;

public sealed class UIHeroRebornSuccData : PopupData
{
    public cspb.HeroData servHeroData = null!;
}

/// <summary>Shows a hero after their rebirth.</summary>
[Popup("Hero/UIHeroRebornSucc")]
public sealed class UIHeroRebornSucc : HeroResult
{
    /// <summary>The first skill that the rebirth has improved; 0 for none.</summary>
    int skillBaseId;

    public override int PanelId { get; set; } = 47;

    protected override long HeroId => ((UIHeroRebornSuccData)Data!).servHeroData.heroId;

    protected override void OnShown()
    {
        base.OnShown();
        int level = Now?.Level ?? 0;
        RisingSkills.ShowAll(sceneObject.Child("Root/Content/Skill"), Now?.Before, level);
        skillBaseId = RisingSkills.Between(Now?.Before, level).FirstOrDefault().BaseId;
    }

    protected override void OnClosed()
    {
        EventMgr.FireEvent(TEventType.HeroLevelUpComplete, HeroId);
        if (skillBaseId > 0) EventMgr.FireEvent(TEventType.HeroSkillLvUpPlay, skillBaseId);
    }
}
