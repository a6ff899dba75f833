namespace UI;

// The city can move into the alliance's land, once a day from here.
public sealed partial class AllianceHome
{
    const string UIChatAllianceMoveCityKey = "UIChatAllianceMoveCity";

    static string MoveKey => GamePlayerPrefs.GetKey(UIChatAllianceMoveCityKey + LPlayer.I.PlayerID);

    static string Today =>
        Skeln.Common.GetTimeByServerMillisecondsTime(GameTime.Time).ToString("yyyyMMdd");

    static bool IsFirstMoveToday => KeyStore.GetString(MoveKey) != Today;

    static bool LivesInAllianceLand => LAllianceTerritoryBuilding.IsClaimed(LPlayer.I.GetMainCityPosition());

    public static void ForgetMove() => KeyStore.Delete(MoveKey);

    void ShowMoveButton()
    {
        bool hasLand = LPlayer.I.IsPlayerInUnion() && LAllianceTerritoryBuilding.I.HaveFort;
        rootObj.Child(Buttons + "MoveCityBtn").Active = hasLand && IsFirstMoveToday && !LivesInAllianceLand;
    }

    void MoveCity() => MainTabs.GoTo(WORLD, () =>
    {
        MessageMgr.Ask(new UnionRandomCoordReq(), OnPlaceFound);

        // The main screen needn't propose the move any more.
        UIMainPopup.I?.SetShowUnionMoveCityTipsState(false);
    });

    /// <summary>Notes the move of the day. One that was called off, or led elsewhere, doesn't count.</summary>
    [PopupEvent(TEventType.CityTeleportAck)]
    void OnCityMoved()
    {
        if (LivesInAllianceLand) KeyStore.Set(MoveKey, Today);
    }

    /// <summary>When the answer comes, the map already stands where this window was.</summary>
    static void OnPlaceFound(UnionRandomCoordAck answer)
    {
        if (answer.coord is { } place) CityTeleportManager.I.StartAmongAllies(place);
    }
}
