namespace UI;

public sealed class UIEvoDetailData : PopupData
{
    public required EvolutionData EvolutionData;
}

public sealed class UIEvoDetailPop : UIWidget
{
    public SceneObject GoSkin;
}

/// <summary>Buys points for a kind of soldier, one per click or several per long press.</summary>
[Popup("Skill/UIEvoDetail")]
public sealed class UIEvoDetail : HistoricPopup
{
    [PopupField("")] UIEvoDetailPop view;
    [PopupField("Root/Top/name")] Text soldierName;
    [PopupField("Root/Top/Paint")] Image picture;
    [PopupField("Root/Top/BasePower")] SceneObject basePower;
    [PopupField("Root/Top/Slider")] Slider points;
    [PopupField("Root/Top/Slider/Text")] Text pointsText;
    [PopupField("Root/Top/Power/LeftText")] Text currentPower;
    [PopupField("Root/Top/Power/RightText")] Text nextPower;
    [PopupField("Root/Content/Grid")] UIGrid cost;
    [PopupField("Root/Content/lock")] SceneObject lockNote;
    [PopupField("Root/Button")] BtnUpgrade button;
    [PopupField("Root/effect")] SceneObject stars;

    /// <summary>The kind as shown. While the button is held, it is ahead of the server.</summary>
    EvolutionData shown = null!;

    /// <summary>Copies of the player's items and currencies, from which the points shown have been paid.</summary>
    Dictionary<int, ItemData> items = [];
    List<Asset> currencies = [];

    public override bool PopBackEnabled => true;

    EvolutionData Kind => LEvolution.I.GetEvolutionData(((UIEvoDetailData)Data!).EvolutionData.SoldierType);

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Top/ButtonPreview")
            .OnClick(() => PopupManager.I.ShowDialog<UIEvoPreview>(new UIEvoPreviewData { EvolutionData = Kind }));
        UIBubbleTipsMgr.ExplainOnClick(basePower, "Power_Details_01");
        lockNote.Active = false;
    }

    protected override void OnShown()
    {
        MessageMgr.RegisterMsg<SoldierUpgradesAck>(this, OnUpgradesBought);
        Refresh();
    }

    [PopupEvent(TEventType.RefreshAssetAck)]
    void OnAssetsChanged()
    {
        if (!button.IsHeld) Refresh();
    }

    public override void Refresh()
    {
        if (Kind.ReadyToEvolute)
        {
            var ready = Kind;
            Hide();
            PopupManager.I.ShowDialog<UIEvoLvUp>(new UIEvoLvUpData { evolutionData = ready });
            return;
        }

        PlayerAssetsMgr.I.GetCurAssetAndItem(out items, out currencies);
        Show(Kind);
        if (Kind.CostEnoughToUpgrade != "")
            button.InitData(LocalizationMgr.Get("Quick_Access_Btn1"), BtnColor.Blue, () => Kind.ToUpgradeGoGetRss());
        else
            button.InitData(LocalizationMgr.Get("Tech_Upgrade"), BtnColor.Yellow, () => Buy(1), Preview, Buy, Kind.CanUpgradetTimes);
    }

    void Show(EvolutionData kind)
    {
        shown = kind;
        var row = kind.ConfigData!;
        EvolutionUtils.ShowSoldier(picture, soldierName, row);
        view.GoSkin.Active = kind.GetNextMeta()?.SoldierPhaseIcon != row.SoldierPhaseIcon;

        points.Value = Math.Min(1, (float)kind.CurExp / row.Exp);
        pointsText.Value = $"{kind.CurExp}/{row.Exp}";
        basePower.Get<Text>("Text").Value = $"{kind.BasePower}";
        currentPower.Value = EvolutionUtils.Percent(kind.CurPower);
        nextPower.Value = EvolutionUtils.Percent(kind.PowerAt(kind.EvoLevel, kind.CurExp + 1));

        cost.Clear();
        foreach (var part in kind.CostToUpgrade)
        {
            var item = cost.AddItem<CommonItem>();
            item.SearchEnmyIndex = kind.SearchEnemyIndex;
            item.InitData(new CommonItem.ItemData(part), items, currencies);
        }
    }

    void Preview()
    {
        PlayUpgradeEffect();
        PlayerAssetsMgr.I.CalAssets(shown.CostToUpgrade, items, currencies);
        Show(shown.WithExtraPoints(morePoints: 1));
    }

    void Buy(int count)
    {
        if (count < 1) return;

        if (count == 1)
        {
            button.btnWaitCMD.Alive?.InitMgr<SoldierUpgradeAck>();
            LEvolution.I.ReqUpSoldierExp(Kind.SoldierType);
        }
        else
        {
            button.btnWaitCMD.Alive?.InitMgr<SoldierUpgradesAck>();
            LEvolution.I.ReqUpSoldierExpQuick(Kind.SoldierType, count);
        }
    }

    /// <summary>If the server refuses the purchase, removes the points shown while the button was held.</summary>
    void OnUpgradesBought(SoldierUpgradesAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) Refresh();
    }

    [PopupEvent(TEventType.UpdateEvoInfoNtf)]
    void OnUpgraded(int soldierType)
    {
        if (soldierType == Kind.SoldierType) PlayUpgradeEffect();
        Refresh();
    }

    void PlayUpgradeEffect()
    {
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_SUCCESS);
        UIHelper.Burst(stars);
    }
}
