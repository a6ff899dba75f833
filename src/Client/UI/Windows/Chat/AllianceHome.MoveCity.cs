namespace UI;

// Moves the city into the alliance's territory, at most once a day from here.
public sealed partial class AllianceHome
{
    const string UIChatAllianceMoveCityKey = "UIChatAllianceMoveCity";

    static string MoveKey => GamePlayerPrefs.GetKey(UIChatAllianceMoveCityKey + LPlayer.I.PlayerID);

    static string Today =>
        Skeln.Common.GetTimeByServerMillisecondsTime(GameTime.Time).ToString("yyyyMMdd");

    static bool IsFirstMoveToday => KeyStore.GetString(MoveKey) != Today;

    static bool IsInAllianceLand => LAllianceTerritoryBuilding.IsClaimed(LPlayer.I.GetMainCityPosition());

    public static void ClearMoveRecord() => KeyStore.Delete(MoveKey);

    void ShowMoveButton()
    {
        bool hasLand = LPlayer.I.IsPlayerInUnion() && LAllianceTerritoryBuilding.I.HaveFort;
        rootObj.Child(Buttons + "MoveCityBtn").Active = hasLand && IsFirstMoveToday && !IsInAllianceLand;
    }

    void MoveCity() => MainTabs.GoTo(WORLD, () =>
    {
        MessageMgr.Ask(new UnionRandomCoordReq(), OnPositionFound);

        // The main screen no longer needs to suggest the move.
        UIMainPopup.I?.SetShowUnionMoveCityTipsState(false);
    });

    /// <summary>Records the day if the city has been moved into the alliance's territory.</summary>
    [PopupEvent(TEventType.CityTeleportAck)]
    void OnCityMoved()
    {
        if (IsInAllianceLand) KeyStore.Set(MoveKey, Today);
    }

    static void OnPositionFound(UnionRandomCoordAck answer)
    {
        if (answer.coord is { } place) CityTeleportManager.I.StartNearAllies(place);
    }
}
