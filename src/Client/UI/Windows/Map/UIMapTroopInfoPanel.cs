namespace UI;

/// <summary>One of the player's troops on the map, with its heroes, remaining power and soldiers.</summary>
[Popup("Map/UITroopInfo")]
public sealed class UIMapTroopInfoPanel : BasePopup
{
    const int SoldierKinds = 4;

    [PopupField("Root/Bg/Slider")] Slider powerRestoreSlider;
    [PopupField("Root/Bg/Slider/PowerText")] Text powerRestoreTxt;
    [PopupField("Root/PowerBg/txt")] Text powerTxt;
    [PopupField("Root/Buttom/InfoBtn")] SceneObject infoBtn;
    [PopupField("Root/Tips")] SceneObject tips;
    [PopupField("Root/Tips/Speed/txt")] Text speedTxt;

    public override bool PopBackEnabled => true;

    long TroopId => (Data as EntityInfo)?.ID ?? 0;

    /// <summary>Opens the window, unless the object is unknown or isn't a troop.</summary>
    public static void Show(long entityId)
    {
        if (LMapEntityManager.I.GetEntityInfo(entityId) is { PlayerTroop: not null } troop)
            PopupManager.I.ShowPanel<UIMapTroopInfoPanel>(troop);
    }

    protected override void OnStart() => infoBtn.OnClick(() => tips.Active = !tips.Active);

    protected override void OnDataReady()
    {
        tips.Active = false;
        Fill(Data as EntityInfo);
    }

    [PopupEvent(TEventType.EntityUpdate)]
    void OnEntityUpdate(EntityInfo entity)
    {
        if (entity.ID == TroopId) Fill(entity);
    }

    [PopupEvent(TEventType.EntityDelete)]
    void OnEntityDelete(List<long> ids)
    {
        if (ids.Contains(TroopId)) Close();
    }

    void Fill(EntityInfo? entity)
    {
        if (entity is not { PlayerTroop: { heros.Count: > 0 } troop }) return;
        if (LineUpGameData.I.GetLineUpDataById(troop.lineupID) is not { } lineup) return;

        RefreshHeroList(lineup);
        ShowPower(troop.combatPower, lineup.combatPowerMax);
        ShowSoldiers(troop);
    }

    void ShowPower(long power, long maxPower)
    {
        float left = maxPower > 0 ? (float)power / maxPower : 1;
        powerTxt.Value = UIStringUtils.ExchangeValue(power, 2);
        powerRestoreSlider.Value = left;
        powerRestoreTxt.Value = $"{left:P1}";
    }

    /// <summary>Shows the number of soldiers of each kind, and the troop's marching speed.</summary>
    void ShowSoldiers(TroopInfo troop)
    {
        for (int kind = 1; kind <= SoldierKinds; kind++)
            SceneObject.Get<Text>($"Root/Tips/SoldierList/Soldier{kind}/labNum").Value = $"{troop.SoldiersCount.GetValueOrDefault(kind)}";

        float speed = MarchUtils.GetMarchSlowSpeedFromTroop(troop, troop.gather?.gatherID ?? 0);
        speedTxt.SceneObject.Parent!.Active = speed < float.MaxValue;
        speedTxt.Value = $"{speed:0.#}";
    }

    void RefreshHeroList(Lineup lineup)
    {
        for (int place = 0; place < HeroSlots.Count; place++)
        {
            var cell = SceneObject.Child($"Root/Bg/HeroList/HeroInfo{place + 1}");
            var hero = HeroGameData.I.GetHeroById(lineup.heroes.ElementAtOrDefault(place)?.heroID ?? 0);
            bool isOpen = HeroSlots.IsOpen(place);
            cell.Child("HeroItem").Active = hero != null;
            cell.Child("btnAdd").Active = hero == null && isOpen;
            cell.Child("btnLock").Active = hero == null && !isOpen;
            if (hero != null) UIHeroNewUtils.SetHeroItemData(cell.Child("HeroItem"), hero);
        }
    }
}
