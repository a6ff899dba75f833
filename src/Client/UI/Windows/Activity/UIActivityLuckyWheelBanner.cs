namespace UI;

/// <summary>The lucky wheel. It is part of the banner; the event has no other page.</summary>
public sealed class UIActivityLuckyWheelBanner(SceneObject root) : UIActivityBanner(root)
{
    const string PrefKeyJumpLuckWheelAni = "JumpLuckWheelAni";
    const int SpinsPerSeries = 5;

    /// <summary>Once the countdown has run out, refills are requested at this interval, in milliseconds.</summary>
    const long RequestIntervalMs = 5000;

    [PopupField("BGs")] WheelRun run;
    [PopupField("BGs/TurntablePointerNode/Gift_icon")] Animation accuRewardBtn;
    [PopupField("BGs/TurntablePointerNode/Schedule_txt")] Text accuTimesTx;
    [PopupField("BGs/Btn_group/FreeBtn")] SceneObject freeBtn;
    [PopupField("BGs/Btn_group/OnceBtn")] SceneObject onceBtn;
    [PopupField("BGs/Btn_group/OnceBtn/sp_di/num")] Text onceCostNumTx;
    [PopupField("BGs/Btn_group/ContinuousBtn")] SceneObject fiveBtn;
    [PopupField("BGs/Btn_group/ContinuousBtn/sp_di/num")] Text fiveCostNumTx;
    [PopupField("BGs/Btn_group/ContinuousBtn/Discount_di/num")] Text discountNumTx;
    [PopupField("BGs/Residue_txt")] Text leftTimesTx;
    [PopupField("BGs/Refresh_time/num")] Text refreshLeftTimeTx;
    [PopupField("BGs/Refresh_time/switch")] SceneObject refreshBtn;
    [PopupField("BGs/Toggle")] Toggle jumpBtn;
    [PopupField("BGs/Prizes/List")] SceneObject prizes;

    long lastRefillRequest;

    ActvLuckyWheelData? Wheel => Data.GetActvLuckyWheelById(ActId)?.data;

    static int SpinsPerDay => (int)MetaConfig.Wheel_of_Fortune_Max_Time;

    int SpinsLeftToday => SpinsPerDay - (Wheel?.todayTotteryCount ?? 0);

    static long SpinPrice(bool isFirst) => (isFirst ? MetaConfig.Wheel_of_Fortune_Use_First : MetaConfig.Wheel_of_Fortune_Use)[0].Val;

    static long SeriesPrice => MetaConfig.Wheel_of_Fortune_Use[1].Val;

    public override void Update(float deltaTime) => run.OnUpdate(deltaTime);

    public override void UpdateSecond()
    {
        base.UpdateSecond();
        if (Wheel is not { } wheel) return;

        long now = GameTime.Time;
        long left = wheel.nextRefreshTimestamp - now;
        refreshLeftTimeTx.Value = UIHelper.GetFormatTime(Math.Max(0, left));
        run.EndWithoutAnswer();

        bool mayAskAgain = now - lastRefillRequest >= RequestIntervalMs;
        if (left <= 0 && !run.IsRunning && mayAskAgain) RequestRefill();
    }

    protected override void OnInit()
    {
        base.OnInit();
        run.Ended += OnRunEnded;
        foreach (var row in CH<CActvWheelofFortune>.RawList())
        {
            var field = FieldOf(row.Id);
            field.Child("sp_add").OnClick(() => Choose(row));
            field.Child("Change_button").OnClick(() => Choose(row));
        }

        rootObj.Child("BGs/Tips_button").OnClick(ShowLimits);
        rootObj.Child("BGs/Probability_button").OnClick(() => RunIfIdle(() => PopupManager.I.ShowPanel<UIActivityLuckyWheelDropProb>()));
        accuRewardBtn.SceneObject.OnClick(() => RunIfIdle(() =>
            PopupManager.I.ShowPanel<UIActivityLuckyWheelAccuReward>(new UIActivityLuckyWheelAccuRewardData { actvId = ActId })));
        freeBtn.OnClick(() => Spin(1, price: 0), unless: () => ReasonAgainst(1));
        onceBtn.OnClick(() => Spin(1, SpinPrice(Wheel?.firstBuy == true)), unless: () => ReasonAgainst(1));
        fiveBtn.OnClick(() => Spin(SpinsPerSeries, SeriesPrice), unless: () => ReasonAgainst(SpinsPerSeries));
        refreshBtn.OnClick(BuyRefill);
        jumpBtn.Changed += isOn => GamePlayerPrefs.SetByRole(PrefKeyJumpLuckWheelAni, isOn);
    }

    protected override bool IsClaimButton(SceneObject button) => button.Name == "ButtonYe" && !Refusal.IsBlocked(button);

    protected override void OnOpened() => jumpBtn.On = GamePlayerPrefs.GetBoolByRole(PrefKeyJumpLuckWheelAni);

    protected override void OnRefresh()
    {
        base.OnRefresh();
        if (run.IsRunning || Wheel == null) return;

        if (Data.GetActvLuckyWheelLeftTimesById(ActId) > 0)
            UpdateAll();
        else
            RequestRefill();
    }

    protected override void OnHide() => run.Leave();

    protected override void OnArranged() => ShowPrizes();

    void OnRunEnded()
    {
        if (isShow) OnRefresh();
    }

    SceneObject FieldOf(int id) => rootObj.Child($"BGs/Turntable_cont/Turntable/ltems/Item{id}");

    void RunIfIdle(Action act)
    {
        if (!run.IsRunning) act();
    }

    void UpdateAll()
    {
        run.ShowIdle();
        foreach (var grid in Wheel!.gridMap) ShowField(grid);
        UpdateBtnsInfo();
        UpdateText();
    }

    void ShowField(WheelGrid grid)
    {
        const int fixedPrize = 1;
        var row = CH<CActvWheelofFortune>.I(grid.cfgID)!;
        var field = FieldOf(row.Id);
        bool isUsedUp = grid.hitCount >= row.MaxTimes;
        bool isChosen = grid.index >= 0;
        string hits = isUsedUp ? $"{grid.hitCount}" : UIHelper.Colored($"{grid.hitCount}", "good");
        field.Get<Text>("num").Value = $"{hits}/{row.MaxTimes}";
        field.Child("sp_add").Active = !isChosen;
        field.Child("Change_button").Active = isChosen && row.Rank != fixedPrize && !isUsedUp;

        var item = field.Child("Item");
        item.Active = isChosen;
        if (!isChosen) return;

        new ItemNewWidget(item).SetData(row.Reward[grid.index]);
        foreach (var picture in item.AllBelow<Image>(inactive: true)) picture.Grey = isUsedUp;
    }

    void UpdateBtnsInfo()
    {
        var wheel = Wheel!;
        refreshBtn.Active = Data.GetActvLuckyWheelFinishTimesAreaCount(ActId) >= (int)MetaConfig.Unlock_Wheel_of_Fortune_Refresh;
        freeBtn.Active = wheel.firstFree;
        onceBtn.Active = !wheel.firstFree;
        ShowPrice(onceCostNumTx, SpinPrice(wheel.firstBuy));
        ShowPrice(fiveCostNumTx, SeriesPrice);
        discountNumTx.Value = $"-{MetaConfig.Wheel_of_Fortune_Sale / 100}%";
        jumpBtn.Interactable = !run.IsRunning;
    }

    static void ShowPrice(Text label, long price)
    {
        label.Value = $"{price}";
        ShortageColor.Show(label, () => !PlayerAssetsMgr.I.HasDiamonds(price));
    }

    void UpdateText()
    {
        leftTimesTx.Value = LocalizationMgr.Format("Wheel_of_Fortune_Maxtip", SpinsLeftToday);

        int spins = Data.GetActvLuckyWheelAccuTimesById(ActId);
        var stages = CH<CActvWheelofFortuneStage>.RawList();
        int next = (stages.FirstOrDefault(stage => stage.Times > spins) ?? stages[^1]).Times;
        accuTimesTx.Value = spins < next ? $"{UIHelper.Colored($"{spins}", "loss")}/{next}" : $"{next}/{next}";
        ShakeGift();
        ShowPrizes();
    }

    /// <summary>On a wide page, shows the rewards for the number of spins beside the wheel.</summary>
    void ShowPrizes()
    {
        if (!isShow || !Columns.IsBroad(rootObj)) return;

        UIHelper.FillSlots(
            prizes.Children, CH<CActvWheelofFortuneStage>.RawList(), (line, stage) => new WheelPrizeLine(line).Show(stage, ActId));
    }

    /// <summary>Shakes the gift icon while a reward for the number of spins can be claimed.</summary>
    void ShakeGift()
    {
        if (Data.GetActvLuckyWheelClaimableCount(ActId) > 0)
            accuRewardBtn.Play("call");
        else
            accuRewardBtn.Stop();
    }

    /// <summary>
    /// Text key of the reason why the wheel can't be spun the given number of times; null if it can, empty if no reason needs to be shown,
    /// for example during a spin.
    /// </summary>
    string? ReasonAgainst(int times)
    {
        if (run.IsRunning || Wheel is not { } wheel) return "";
        if (SpinsLeftToday < 1) return "Wheel_of_Fortune_Sale1";
        if (SpinsLeftToday < times) return "Wheel_of_Fortune_Tittle9";
        if (wheel.gridMap.Exists(grid => grid.index < 0)) return "Wheel_of_Fortune_Tittle7";
        return Data.GetActvLuckyWheelLeftTimesById(ActId) < times ? "Wheel_of_Fortune_Tittle8" : null;
    }

    void Spin(int times, long price) => UIHelper.CostGoldToDo(() => RunIfIdle(() => RequestSpins(times)), price, openComfirmBtn: true);

    void RequestSpins(int times)
    {
        run.Begin(isSeen: !jumpBtn.On);
        jumpBtn.Interactable = false;
        Data.DoActvLuckyWheelLotteryReq(ActId, repeatedLottery: times > 1);
    }

    [PopupEvent(TEventType.ActvLuckyWheelLotteryAck)]
    void OnActvLuckyWheelLotteryAck(ActvLuckyWheelLotteryAck answer)
    {
        if (answer.actvID == ActId) run.Take(answer, isSeen: !jumpBtn.On);
    }

    void RequestRefill()
    {
        lastRefillRequest = GameTime.Time;
        Data.DoActvLuckyWheelManualRefreshReq(ActId);
    }

    void BuyRefill()
    {
        if (run.IsRunning) return;

        // A refill would be useless: no spins are left today, and tomorrow's refill is free.
        if (SpinsLeftToday < 1)
        {
            FloatTips.FloatKey("Wheel_of_Fortune_Sale1");
            return;
        }

        long price = MetaConfig.Wheel_of_Fortune_Refresh[0].Val;
        string question = LocalizationMgr.Format("Wheel_of_Fortune_Tittle6", price);
        UIHelper.CostGoldToDo(
            () => RunIfIdle(RequestRefill), price, content: question, openComfirmBtn: true, openSecondEnum: OpenSecondEnum.WheelFilling);
    }

    [PopupEvent(TEventType.ActvLuckyWheelManualRefreshAck)]
    void OnRefilled(ActvLuckyWheelManualRefreshAck answer)
    {
        if (!isShow || run.IsRunning || answer.actvID != ActId) return;

        UpdateAll();
        run.Glow();
    }

    void Choose(CActvWheelofFortune row)
    {
        if (run.IsRunning || Wheel?.gridMap.Find(grid => grid.cfgID == row.Id) is not { } grid || grid.hitCount >= row.MaxTimes)
            return;

        PopupManager.I.ShowPanel<UIActivityLuckyWheelChooseReward>(new UIActivityLuckyWheelChooseRewardData
        {
            chooseItemIndex = row.Id,
            selectRewardIndex = grid.index,
            callBackFn = (field, choice) => Data.DoActvLuckyWheelChangeAwardReq(ActId, field, choice),
        });
    }

    [PopupEvent(TEventType.ActvLuckyWheelChangeAwardAck)]
    void OnChosen(ActvLuckyWheelChangeAwardAck answer)
    {
        if (answer.actvID == ActId) ShowField(answer.grid);
    }

    [PopupEvent(TEventType.ActvLuckyWheelGainStageAwardAck)]
    void OnStageAward(ActvLuckyWheelGainStageAwardAck answer)
    {
        if (answer.actvID != ActId) return;

        ShowRewards(answer.rewards);
        ShakeGift();
        ShowPrizes();
    }

    void ShowLimits() => PopupManager.I.ShowDialog<UIActivityRules>(new UIActivityRuleData
    {
        isKey = false,
        title = LocalizationMgr.Get("ActvRule"),
        rules = LocalizationMgr.Format("Activity_rule_desc_1010", SpinsPerDay),
    });
}
