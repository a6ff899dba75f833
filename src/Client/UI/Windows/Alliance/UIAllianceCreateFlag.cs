namespace UI;

public sealed class AllianceCreateFlagData : PopupData
{
    public UnionFlagInfo unionFlag = new();

    /// <summary>Whether the player has to pay for the flag. Never set: flags are free.</summary>
    public bool isUpdate;

    /// <summary>Called with the new flag when the player confirms it.</summary>
    public Action<UnionFlagInfo>? OnOK;
}

/// <summary>
/// Lets the player design an alliance's flag from a colour and a symbol. The caller only receives the flag once the player confirms it.
/// </summary>
[OverTab(ALLIANCE)]
[CloseOn(TEventType.AllianceJoining, TEventType.AllianceExiting)]
[Popup("Alliance/AllianceCreateSymbol_q5")]
public sealed class UIAllianceCreateFlag : HistoricPopup
{
    const string Board = "CentreOther/Animation/";
    const string Colors = Board + "SymbolBGColor/Main/";

    [PopupField(Board + LAllianceMgr.IconAllianceSymbol)] SceneObject preview;
    [PopupField(Board + "Symbol/Gird")] SceneObject signs;
    [PopupField(Colors + "Slider")] Slider clothSlider;
    [PopupField(Board + "BtnConfirm")] SceneObject confirmButton;
    [PopupField(Board + "BtnCreate")] SceneObject payButton;
    [PopupField(Board + "BtnCreate/BtnBottom/Num")] Text priceText;

    UnionFlagInfo unionFlag = new();

    public override bool DisposeOnClose => true;

    public override bool PopBackEnabled => true;

    AllianceCreateFlagData Request => (AllianceCreateFlagData)Data!;

    static CValTypId_isi Price => new() { Typ = AssetType.Vm, Id = ConfigID.VM_Gold, Val = LAllianceMgr.I.CreateUnionFlagCoinNum() };

    protected override void OnLoad()
    {
        sceneObject.Child(Board + "BtnDice").OnClick(() => Edit(LAllianceMgr.I.RandomUnionFlagDisplayInfo()));
        confirmButton.OnClick(Confirm);
        payButton.OnClick(Pay);
        foreach (var (index, color) in LAllianceMgr.I.GetAllianceColorBar(LPlayer.I.Horde).Index())
            sceneObject.Get<Image>(Colors + $"ColorBar/Color{index + 1}").Color = color;
        clothSlider.Changed = value =>
        {
            unionFlag.Shading = (int)value;
            ShowFlag();
        };
    }

    protected override void OnShown()
    {
        var flag = Request.unionFlag;
        Edit(new() { Shading = flag.Shading, Background = flag.Background, Pattern = flag.Pattern, PatternColor = flag.PatternColor });
        confirmButton.Active = !Request.isUpdate;
        payButton.Active = Request.isUpdate;
        ShowPrice();
    }

    [PopupEvent(TEventType.RefreshAssetAck)]
    void ShowPrice()
    {
        priceText.Value = $"{Price.Val:N0}";
        priceText.Color = Theme.Color(PlayerAssetsMgr.I.EasyCheckCostRess(Price) ? "ink" : "bad");
    }

    void Edit(UnionFlagInfo flag)
    {
        unionFlag = flag;
        clothSlider.Value = flag.Shading;
        ShowSigns();
        ShowFlag();
    }

    void ShowSigns()
    {
        var keys = LAllianceMgr.I.GetUnionFlagDisplayKey();
        UIHelper.FillList(signs, keys.Count, (cell, index) =>
        {
            UIHelper.SetImage(cell.Get<Image>("IconAllianceSymbol"), keys[index], "Alliance");
            cell.Get<Toggle>().Changed = isOn =>
            {
                if (!isOn) return;

                unionFlag.Pattern = index;
                ShowFlag();
            };
        });

        // This must come last: the first symbol is the template for the others, and copying its tick would clear it.
        if (unionFlag.Pattern < keys.Count) signs.Children[unionFlag.Pattern].Get<Toggle>().On = true;
    }

    void ShowFlag() => UIHelper.SetAllianceFlag(preview, unionFlag);

    void Pay()
    {
        if (PlayerAssetsMgr.I.EasyCheckCostRess(Price))
            Confirm();
        else
            PlayerAssetsMgr.I.HaveAssetsToGO([Price]);
    }

    void Confirm()
    {
        var confirmed = Request.OnOK;
        var flag = unionFlag;
        Close();
        confirmed?.Invoke(flag);
    }
}
