namespace UI;

/// <summary>A troop of the player's that is out: its heroes, how much of its strength is left, and its soldiers.</summary>
[Popup("Map/UITroopInfo")]
public sealed class UIMapTroopInfoPanel : BasePopup
{
    const int HeroPlaces = 4;
    const int SoldierKinds = 4;

    [PopupField("Root/Bg/Slider")] Slider powerRestoreSlider;
    [PopupField("Root/Bg/Slider/PowerText")] Text powerRestoreTxt;
    [PopupField("Root/PowerBg/txt")] Text powerTxt;
    [PopupField("Root/Buttom/InfoBtn")] SceneObject infoBtn;
    [PopupField("Root/Tips")] SceneObject tipsBtn;
    [PopupField("Root/Tips/Speed/txt")] Text speedTxt;

    public override bool PopBackEnabled => true;

    /// <summary>Opens nothing for what is no troop.</summary>
    public static void Show(long entityId)
    {
        if (LMapEntityManager.I.GetEntityInfo(entityId) is { PlayerTroop: not null } troop)
            PopupManager.I.ShowPanel<UIMapTroopInfoPanel>(troop);
    }

    protected override void OnStart() => infoBtn.OnClick(() => tipsBtn.Active = !tipsBtn.Active);

    protected override void OnDataReady()
    {
        tipsBtn.Active = false;
        if (Data is not EntityInfo { PlayerTroop: { heros.Count: > 0 } troop }
            || LineUpGameData.I.GetLineUpDataById(troop.lineupID) is not { } lineup) return;

        powerTxt.Value = UIStringUtils.ExchangeValue(troop.combatPower, 2);
        RefreshHeroList(lineup);

        float left = lineup.combatPowerMax > 0 ? (float)troop.combatPower / lineup.combatPowerMax : 1;
        powerRestoreSlider.Value = left;
        powerRestoreTxt.Value = $"{left:P1}";
        for (int kind = 1; kind <= SoldierKinds; kind++)
            SceneObject.Get<Text>($"Root/Tips/SoldierList/Soldier{kind}/labNum").Value = $"{troop.SoldiersCount.GetValueOrDefault(kind)}";

        float speed = MarchUtils.GetMarchSlowSpeedFromTroop(troop, troop.gather?.gatherID ?? 0);
        speedTxt.SceneObject.Parent!.Active = speed < float.MaxValue;
        speedTxt.Value = $"{speed:0.#}";
    }

    void RefreshHeroList(Lineup lineup)
    {
        for (int place = 0; place < HeroPlaces; place++)
        {
            var cell = SceneObject.Child($"Root/Bg/HeroList/HeroInfo{place + 1}");
            var hero = HeroGameData.I.GetHeroById(lineup.heroes.ElementAtOrDefault(place)?.heroID ?? 0);
            bool isOpen = place == 0 || MenuOepnUtils.CheckFuncOpenState($"Unlock_Hero_Slot{place}");
            cell.Child("HeroItem").Active = hero != null;
            cell.Child("btnAdd").Active = hero == null && isOpen;
            cell.Child("btnLock").Active = hero == null && !isOpen;
            if (hero != null) UIHeroNewUtils.SetHeroItemData(cell.Child("HeroItem"), hero);
        }
    }
}
