namespace UI;

/// <summary>Suggests that a new member move their city closer to the alliance.</summary>
[OverTab(WORLD)]
public sealed class UIUnionMoveCityTips : UIBase
{
    const string Bubble = "Root/ChatButton/";

    /// <summary>In world units. A city that is closer to the proposed spot than this can stay where it is.</summary>
    const float NeighbourDistance = 45;

    [PopupField("Root")] SceneObject bubble;
    [PopupField(Bubble + "Head")] PlayerIconWidget headWidget;

    Coord? coord;
    bool hasAgreed;

    public override string assetPath => "MainCity/UIMainMoveCityMsg";

    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted;

    protected override void OnLoad()
    {
        sceneObject.Child(Bubble + "Msg/Bg/CheckBtn").OnClick(Agree);
        sceneObject.Child(Bubble + "Msg/Bg/CloseBtn").OnClick(Finish);
    }

    protected override void OnShown()
    {
        coord = null;
        hasAgreed = false;
        headWidget.InitData(LAllianceMain.I.Own.LeaderHead);
        MessageMgr.RegisterMsg<UnionRandomCoordAck>(this, OnProposed);
        MessageMgr.Send(new UnionRandomCoordReq());
        UpdateEnable = true;
    }

    /// <summary>Hides the bubble while something else is open.</summary>
    protected override void Update(float deltaTime) =>
        bubble.Active = UIHelper.CheckUIOpenCountExceptUIMain() && UIMainPopup.I?.Filter is not { CoversCenter: true };

    /// <summary>Called with the server's answer. Drops the suggestion if the city is already next to the proposed spot.</summary>
    void OnProposed(UnionRandomCoordAck answer)
    {
        coord = answer.coord;
        if (coord is { } place && Vector3.Distance(place.WorldPosition, LPlayer.I.GetMainCityPosition()) < NeighbourDistance)
            Finish();
        else if (hasAgreed)
            Move();
    }

    /// <summary>Lets the player place the city at the proposed spot, if necessary after waiting for the server to find one.</summary>
    void Agree()
    {
        hasAgreed = true;
        if (!MessageMgr.IsAnswerPending(typeof(UnionRandomCoordAck))) Move();
    }

    void Move()
    {
        Finish();
        if (coord is { } place)
            CityTeleportManager.I.StartNearAllies(place);
        else
            D.Warning("coord is null!");
    }

    void Finish()
    {
        CloseSelf();
        UIMainPopup.I?.SetShowUnionMoveCityTipsState(false);
    }
}
