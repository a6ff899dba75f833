namespace UI;

public class UIHeroSymbiontMainData : PopupData
{
    /// <summary>Id of the symbiont.</summary>
    public long heroUniqueId = -1;
}

/// <summary>Links a symbiont to a partner.</summary>
[Popup("Hero/UIHeroSymbiontMain")]
public sealed class UIHeroSymbiontMain : SymbiontPair
{
    [PopupField("Root/Content/RightItem")] SceneObject partnerPanel;

    long selectMajorId;

    /// <summary>The partner for whom the last preview was requested.</summary>
    long previewedMajorId;

    public override int PanelId { get; set; } = 50;

    protected override (string Marching, string InLineUp, string OnBoard) Obstacles =>
        ("Symbiotic_Marching_UP", "Hero_Symbiotic_Marching_Tips", "Hero_Symbiotic_Level_Tips");

    protected override void OnLoad()
    {
        partnerPanel.Child("ClickNode").OnClick(SelectPartner);
        sceneObject.Child("Root/Content/SymbiontButton").OnClick(RequestPreview);
    }

    protected override void RegisterEvent()
    {
        EventMgr.RegisterEvent(TEventType.OnUIHeroSymbiontSelectOk, (long partner) => ShowPartner(partner), this);
        MessageMgr.RegisterMsg<HeroSymbiontAck>(this, OnAnswer);
    }

    protected override void OnShown()
    {
        ShowHero(sceneObject.Child("Root/Content/LeftItem"), Symbiont);
        ShowPartner(0);
    }

    void ShowPartner(long partnerId)
    {
        selectMajorId = partnerId;
        var partner = Heroes.GetHeroById(partnerId);
        ShowHero(partnerPanel, partner);

        bool isChosen = partner != null;
        partnerPanel.Child("DefaultHero").Active = !isChosen;
        partnerPanel.Child("addBtn").Active = !isChosen;
        partnerPanel.Child("AddEffect").Active = isChosen;
    }

    void SelectPartner() => PopupManager.I.ShowDialog<UIHeroSymbiontSelect>(new UIHeroSymbiontSelectData
    {
        heroUniqueId = selectMajorId,
        originHeroUniqueId = Symbiont?.HeroId ?? 0,
        limitStarLv = Symbiont?.StarLv ?? 0,
    });

    void RequestPreview()
    {
        if (Symbiont is not { } symbiont) return;

        string? obstacle = selectMajorId < 1 ? "Hero_Symbiosis_Text1" : ObstacleFor(symbiont);
        if (obstacle != null)
        {
            FloatTips.FloatKey(obstacle);
            return;
        }

        previewedMajorId = selectMajorId;
        MessageMgr.SendOnce(new HeroSymbiontReq { majorID = selectMajorId, ID = symbiont.HeroId, preview = true });
    }

    void OnAnswer(HeroSymbiontAck answer)
    {
        PopupManager.I.ClosePopup<UIHeroSymbiontDetails>();
        if (answer is not { err: ErrCodeSuccess, hero: { } record }) return;

        if (answer.preview)
        {
            // The player may have selected another partner or another symbiont in the meantime.
            if (record.heroId != Symbiont?.HeroId || previewedMajorId != selectMajorId) return;

            PopupManager.I.ShowDialog<UIHeroSymbiontDetails>(
                new UIHeroSymbiontDetailsData { virtualHeroData = new HeroData(record), selectMajorID = selectMajorId });
            return;
        }

        Close();
        PopupManager.I.ShowPanel<UIHeroSymbiontSucc>(new UIHeroSymbiontSuccData { servHeroData = record });
    }
}
