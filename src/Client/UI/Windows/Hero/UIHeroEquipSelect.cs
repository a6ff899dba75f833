namespace UI;

public sealed class UIHeroEquipSelectData : PopupData
{
    public long heroId;
    public int partId;
}

/// <summary>All pieces that a hero could wear in one slot. The one currently worn comes first.</summary>
[Popup("Hero/UIHeroEquipSelect")]
public sealed class UIHeroEquipSelect : HistoricPopupLayer
{
    [PopupField("Root/Content/Scroll")] ExpandCircularScrollView list;

    List<int> pieces = [];
    HeroData? hero;
    int part;

    /// <summary>Id of the piece that the hero currently wears in the slot; 0 for none.</summary>
    int equippedId;

    public override int PanelId { get; set; } = 58;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override bool PopBackEnabled => true;

    static Game.Data.HeroGameData Heroes => HeroGameData.I;

    static int PowerOf(int pieceId) => CH<CR8HeroEquip>.I(pieceId)?.Power.ElementAtOrDefault(1) ?? 0;

    protected override void OnLoad() => sceneObject.Child("Root/GetBtn").OnClick(OnClickGetMoreBtn);

    protected override void OnShown() => Refresh();

    /// <summary>
    /// Lists the pieces. Called again after a piece has been put on or taken off, since the player may have reopened the window by then.
    /// </summary>
    [PopupEvent(TEventType.HeroEquipsRefresh)]
    public override void Refresh()
    {
        var selectData = (UIHeroEquipSelectData)Data!;
        hero = Heroes.GetHeroById(selectData.heroId);
        part = selectData.partId;
        equippedId = hero?.GetEquipIdByPart(selectData.partId) ?? 0;

        var owned = Heroes.GetCanWearEquipListByPartId(selectData.partId).Select(item => item.ConfigID);
        pieces = [.. owned.OrderByDescending(id => (PowerOf(id), id))];
        if (equippedId > 0) pieces.Insert(0, equippedId);

        list.ShowRows(pieces.Count, (row, place) => Fill(row, pieces[place], isWorn: equippedId > 0 && place == 0));
        list.ShowRow(0);
    }

    void Fill(SceneObject row, int piece, bool isWorn)
    {
        var item = CH<CItem>.I(piece);
        UIHeroNewUtils.SetHeroEquipItemData(
            row.Child("HeroEquipItem"), piece, isWorn ? "" : $"x{PlayerAssetsMgr.I.GetItemCountByID(piece)}");

        var name = row.Get<Text>("NameBg/NameText");
        name.Value = LocalizationMgr.Get(item?.ShowName ?? "");
        name.Color = HeroUtils.GetEquipNameColorByQuality(item?.Quality ?? 0);

        ShowGain(row, hero?.PowerGainFrom(part, piece) ?? 0, isWorn);
        ShowButtons(row, piece, isWorn);
    }

    static void ShowGain(SceneObject row, long gain, bool isWorn)
    {
        var power = row.Get<Text>("PowerIcon/PowerTx");
        power.Value = gain < 0 ? $"{gain:N0}" : $"+{gain:N0}";
        power.Color = gain == 0 ? Color.White : Theme.Color(gain > 0 ? "gain" : "loss");
        row.Child("PowerIcon").Active = !isWorn;
        row.Child("ExchangeBtn/RedIcon").Active = gain > 0;
    }

    void ShowButtons(SceneObject row, int piece, bool isWorn)
    {
        row.Child("PutDownBtn").Active = isWorn;
        row.Child("Current").Active = isWorn;
        row.Child("PutOnBtn").Active = equippedId <= 0;
        row.Child("ExchangeBtn").Active = equippedId > 0 && !isWorn;

        row.Child("PutOnBtn").OnClick(() => Equip(piece));
        row.Child("ExchangeBtn").OnClick(() => Equip(piece));
        row.Child("PutDownBtn").OnClick(() => CloseAndSend(new HeroEquipUnWearReq { ID = hero!.HeroId, equipCfgID = piece }));
    }

    void Equip(int piece) => CloseAndSend(new HeroEquipWearReq { ID = hero!.HeroId, equipCfgID = piece });

    void CloseAndSend<TAnswer>(IRequest<TAnswer> request) where TAnswer : IMessage
    {
        Close();
        MessageMgr.SendOnce(request);
    }

    void OnClickGetMoreBtn()
    {
        int best = pieces.Find(piece => piece != equippedId);
        HeroSupply.OnGoEquipAccess(best > 0 ? best : equippedId);
    }
}
