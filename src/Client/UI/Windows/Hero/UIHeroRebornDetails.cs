namespace UI;

public class UIHeroRebornDetailsData : PopupData
{
    /// <summary>The hero after the rebirth, from the server's preview.</summary>
    public HeroData virtualHeroData = null!;
}

public sealed class UIHeroRebornSkillLvUpData : UIHeroRebornDetailsData;

/// <summary>Asks for confirmation before a rebirth, which is a level that also costs stones.</summary>
[Popup("Hero/UIHeroRebornDetails")]
public class UIHeroRebornDetails : HeroChange<HeroLvlUpAck>
{
    public override int PanelId { get; set; } = 46;

    protected override string ButtonPath => "Root/RebornButton";
    protected override HeroData After => ((UIHeroRebornDetailsData)Data!).virtualHeroData;

    bool IsCastleTooLow => Now?.NeedsHigherCastle == true;

    CR8HeroLv? Step => CH<CR8HeroLv>.I(Now?.Level ?? 0);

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
            MessageMgr.Send(new HeroLvlUpReq { heroID = After.HeroId, upLv = step.Id + 1 });
        }
    }

    static bool IsMissing(CValTypId_isi cost) => PlayerAssetsMgr.I.GetAssetCountByTypID(cost.Typ, cost.Id) < cost.Val;

    [PopupEvent(TEventType.RefreshAssetAck)]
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

/// <summary>Asks for confirmation before a rebirth that also improves a skill.</summary>
[Popup("Hero/UIHeroRebornSkillLvUp")]
public sealed class UIHeroRebornSkillLvUp : UIHeroRebornDetails
{
    public override int PanelId { get; set; } = 64;

    protected override void OnShown()
    {
        base.OnShown();
        RisingSkills.ShowFirst(sceneObject.Child("Root/SkillNode"), Now, After.Level);
    }
}
