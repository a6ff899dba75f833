namespace UI;

/// <summary>Suggests that a new member move their city close to the alliance's. Shown once per alliance.</summary>
[OverTab(WORLD)]
public sealed class UIUnionMoveCityTips : UIBase
{
    const string Bubble = "Root/ChatButton/";

    /// <summary>Maximum distance of a neighbouring city. Cities are at least 25 units apart.</summary>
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

    /// <summary>Hides the bubble while another window is open. It can wait.</summary>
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

    /// <summary>Moves the city, if necessary after waiting for the server to find a spot.</summary>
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
