namespace UI;

/// <summary>Trains reserve soldiers in batches, and shows the size, price and remaining time of a batch.</summary>
sealed class TrainingPage(SceneObject root) : WindowPart<UIEvo>(root)
{
    const int FoodDepot = 2;

    [PopupField("Tab/tabs/tab1/RedIcon")] SceneObject trainDot;
    [PopupField("Recruit/Total/labTotal")] Text reserve;
    [PopupField("Recruit/Total/Fx")] SceneObject reserveStars;
    [PopupField("ValueChangeTips")] ValueChangeTips changeTip;
    [PopupField("Recruit/RecruitCont")] SceneObject order;
    [PopupField("Recruit/RecruitCont/Grid")] UIGrid cost;
    [PopupField("Recruit/RecruitCont")] ShopBagBarWidget amount;
    [PopupField("Recruit/RecruitCont/BtnFastRecruit/Num")] Text instantPrice;
    [PopupField("Recruit/RecruitCont/BtnRecruit/Num")] Text duration;
    [PopupField("Recruit/RecruitCont/BtnDepot")] SceneObject depotButton;
    [PopupField("Recruit/TakeUp")] SceneObject batch;
    [PopupField("Recruit/TakeUp/Slider")] Slider progress;
    [PopupField("Recruit/TakeUp/Slider/Num")] Text timeLeft;
    [PopupField("Recruit/TakeUp/Num/labTotal")] Text batchSize;
    [PopupField("Recruit/TakeUp/Num/labFinish")] Text trained;
    [PopupField("Recruit/TakeUp/BtnFastFinish/Num")] Text finishPrice;

    /// <summary>Whether the reserve's number is still counting towards its new value.</summary>
    bool isCounting;

    static LEvolution Barracks => LEvolution.I;

    static int MaxBatchSize => TableSet.MaxBatchSize(PlayerPropGameData.Bonus);

    List<CValTypId_isi> Cost => LEvolution.CostOf(amount.Count);

    long Duration => (long)(LEvolution.TimePerSoldier * amount.Count);

    static int FoodInDepot => (int)LPlayer.I.AmountInDepot(FoodDepot);

    int InstantPrice => SpeedUpHelper.GetInstantPrice(Cost, Duration);

    public static void SpeedUp() => PopupManager.I.ShowPanel<UISpeedUp>(new SpeedUpData
    {
        Title = LocalizationMgr.Get("Barrack_Conscription_Text_11"),
        GetEndTime = () => Barracks.produceFinishTime,
        TotalTime = (long)(LEvolution.TimePerSoldier * Barracks.produceNum),
        MsgCallback = seconds => new SlgCampProduceAccuReq { Seconds = seconds },
        MsgAckType = TEventType.SlgCampProduceAccuAck,
    });

    protected override void OnLoad()
    {
        amount.Changed = ShowOrder;

        // Until the answer arrives, another click could order a second batch.
        order.Child("BtnRecruit").OnClick(Train, unless: Reason.WhilePending<SlgCampProduceAck>);
        depotButton.OnClick(() => MessageMgr.SendOnce(new DepotGetResReq()));
        order.Child("BtnFastRecruit").OnClick(TrainInstantly, unless: Reason.WhilePending<SlgCampProduceAck>);
        batch.Child("BtnSpeedUp").OnClick(SpeedUp);
        batch.Child("BtnCancel").OnClick(ConfirmCancel);
        batch.Child("BtnFastFinish").OnClick(
            () => UIHelper.CostGoldToDo(FinishNow, SpeedUpHelper.CalcTimeCost(Barracks.TimeLeft), openComfirmBtn: true));
    }

    protected override void OnShown()
    {
        OfferMaxBatch();
        Every(1, ShowRecruit);
        Refresh();
    }

    protected override void OnHidden()
    {
        changeTip.Stop();
        isCounting = false;
    }

    [PopupEvent(TEventType.UpdateTech)]
    [PopupEvent(TEventType.UpdateAllTechList)]
    [PopupEvent(TEventType.GameLevelChange)]
    [PopupEvent(TEventType.RefreshAssetAck)]
    [PopupEvent(TEventType.UpdateEvoInfoNtf)]
    [PopupEvent(TEventType.UpdateProduceInfo)]
    void Refresh()
    {
        ShowRecruit();
        ShowOrder();
    }

    void ShowOrder()
    {
        duration.Value = UIHelper.GetFormatTime(Duration);
        instantPrice.Value = $"{InstantPrice}";
        ShortageColor.Show(instantPrice, () => !PlayerAssetsMgr.I.HasDiamonds(InstantPrice));
        cost.Clear();
        foreach (var part in Cost) cost.AddItem<CommonItem>().InitData(new CommonItem.ItemData(part));
    }

    [PopupEvent(TEventType.SlgCampProduceAccuAck)]
    void OfferMaxBatch() => amount.SetData(MaxBatchSize, MaxBatchSize);

    void ShowRecruit()
    {
        bool isRunning = Barracks.TimeLeft > 0;
        order.Active = !isRunning;
        UpdateMaxAmount();
        depotButton.Active = FoodInDepot > 0;
        depotButton.Get<Text>("Num").Value = $"{FoodInDepot:N0}";

        batch.Active = isRunning;
        if (!isCounting) reserve.Value = $"{Barracks.redifNum:N0}";
        new RedWidget(trainDot).SetData(Barracks.IsIdle);
        if (isRunning) ShowBatch();
    }

    /// <summary>Updates the maximum, which grows when research is finished. If the maximum was selected, selects the new one.</summary>
    void UpdateMaxAmount()
    {
        if (amount.MaxCount == MaxBatchSize) return;

        bool wantsMost = amount.Count == amount.MaxCount;
        amount.SetData(MaxBatchSize, wantsMost ? MaxBatchSize : amount.Count);
    }

    void ShowBatch()
    {
        progress.Value = Barracks.Progress;
        timeLeft.Value = UIHelper.GetFormatTime(Barracks.TimeLeft);
        batchSize.Value = $"{Barracks.produceNum}";
        trained.Value = $"{Barracks.TrainedCount}";
        UIHelper.ShowTimeCost(finishPrice, Barracks.TimeLeft);
    }

    void Train()
    {
        if (PlayerAssetsMgr.I.HaveAssets(Cost) == "")
            MessageMgr.SendOnce(Order(useDiamonds: false));
        else
            PlayerAssetsMgr.I.HaveAssetsToGO(Cost);
    }

    void TrainInstantly()
    {
        // Create the request now: if research ends while the question is open, a larger batch may be selected, at a different price.
        var request = Order(useDiamonds: true);
        UIHelper.CostGoldToDo(() => MessageMgr.SendOnce(request), InstantPrice, openComfirmBtn: true);
    }

    SlgCampProduceReq Order(bool useDiamonds) => new() { Count = amount.Count, UseDiamond = useDiamonds };

    static void FinishNow()
    {
        // The soldiers may be ready by the time the question is answered.
        if (Barracks.TimeLeft <= 0) return;

        int secondsLeft = (int)((Barracks.TimeLeft + 999) / 1000);
        MessageMgr.Send(new SlgCampProduceAccuReq { UseDiamond = true, Seconds = secondsLeft });
    }

    static void ConfirmCancel() => UIMsgBox.Ask(
        "", LocalizationMgr.Get("Barrack_Conscription_desc_1"), () => MessageMgr.Send(new SlgCampProduceCancelReq()), EMsgBoxType.two);

    [PopupEvent(TEventType.SlgCampProduceNumChange)]
    void OnReserveChanged(long now, long before)
    {
        if (now == before) return;

        isCounting = true;
        changeTip.PlayUpText(before, now, (from, to, part) =>
        {
            double gained = Math.Ceiling((to - from) * (double)part);
            reserve.Value = $"{from + (long)gained:N0}";
            isCounting = part < 1;
        });
        if (now > before) UIHelper.Burst(reserveStars);
    }
}
