namespace UI;

public sealed class UIActivityLuckyWheelAccuRewardData : PopupData
{
    public long actvId;
}

/// <summary>The prizes that come with the number of spins, and how far the player is.</summary>
[Popup("Activity/UIActivityluckyWheelReward")]
public sealed class UIActivityLuckyWheelAccuReward : HistoricPopup
{
    const int Rows = 5;

    /// <summary>Where the marks stand on the bar, in hundredths; behind the last it has a little room left.</summary>
    static readonly int[] stageScoreMaxList = [0, 17, 35, 55, 73, 92, 100];

    [PopupField("Root/Animation/content/Slider")] Slider slider;
    [PopupField("Root/Animation/content/ItemsNode")] SceneObject items;

    long ActId => ((UIActivityLuckyWheelAccuRewardData)Data!).actvId;

    protected override void OnPreShown() => Fill();

    /// <summary>What was still to be claimed comes by letter.</summary>
    [PopupEvent(TEventType.ActivityDel)]
    void OnOver(long activityId)
    {
        if (activityId == ActId) Close();
    }

    [PopupEvent(TEventType.ActvLuckyWheelGainStageAwardAck)]
    void Fill()
    {
        var stages = CH<CActvWheelofFortuneStage>.RawList();
        int spins = ActivityGameData.I.GetActvLuckyWheelAccuTimesById(ActId);
        for (int row = 0; row < Rows; row++)
        {
            bool isThere = row < stages.Count;
            items.Child($"item{row + 1}").Active = isThere;
            slider.SceneObject.Child($"node{row + 1}").Active = isThere;
            if (isThere) FillRow(row, stages[row], spins);
        }
        slider.Value = PlaceOf(spins, [0, .. stages.Select(stage => stage.Times)]);
    }

    void FillRow(int row, CActvWheelofFortuneStage stage, int spins)
    {
        bool isReached = spins >= stage.Times;
        var mark = slider.SceneObject.Child($"node{row + 1}");
        mark.Get<Text>("num").Value = $"{stage.Times}";
        mark.Child("sp_yuan_complete").Active = isReached;

        FillLine(items.Child($"item{row + 1}"), stage, ActId);
    }

    /// <summary>What so many spins bring, and whether it was claimed.</summary>
    public static void FillLine(SceneObject line, CActvWheelofFortuneStage stage, long actId)
    {
        line.Get<Text>("Times").Value = $"{stage.Times}";
        var rewards = CH<CReward>.I(stage.Reward)?.View ?? [];
        foreach (var (slot, cell) in line.Child("Content").Children.Index())
        {
            cell.Active = slot < rewards.Count;
            if (cell.Active) new ItemNewWidget(cell).SetData(rewards[slot]);
        }

        bool isClaimed = ActivityGameData.I.GetActvLuckyWheelGetAccuRewardData(actId).GetValueOrDefault(stage.Level);
        line.Child("Check").Active = isClaimed;
        var claim = line.Child("ButtonYe");
        claim.Active = !isClaimed;
        claim.OnClick(
            () => ActivityGameData.I.DoActvLuckyWheelGainStageAwardReq(actId, stage.Level),
            unless: () => ActivityGameData.I.GetActvLuckyWheelAccuTimesById(actId) >= stage.Times
                ? null
                : "ERRCODE_actvluckywheelstagerewardconditionerr");
    }

    /// <summary>Between two marks it moves evenly.</summary>
    static float PlaceOf(int spins, List<int> marks)
    {
        const int spinsBehindLast = 20;
        int reached = marks.FindLastIndex(mark => mark <= spins);
        int from = marks[reached];
        int to = reached + 1 < marks.Count ? marks[reached + 1] : from + spinsBehindLast;
        float share = Math.Min(1, (spins - from) / (float)(to - from));
        return stageScoreMaxList[reached] + share * (stageScoreMaxList[reached + 1] - stageScoreMaxList[reached]);
    }
}

public sealed class UIActivityLuckyWheelChooseRewardData : PopupData
{
    /// <summary>The field of the wheel.</summary>
    public int chooseItemIndex;

    /// <summary>Below 0: nothing was chosen yet.</summary>
    public int selectRewardIndex;

    /// <summary>Hears the field and the choice.</summary>
    public Action<int, int>? callBackFn;
}

/// <summary>Lets the player choose what a field of the wheel holds.</summary>
[Popup("Activity/UIActivityLuckyWheelChooseReward")]
public sealed class UIActivityLuckyWheelChooseReward : HistoricPopup
{
    [PopupField("Root/Animation/content/BackGround/ScrollView/mask/group")] UIGrid scrollViewGrid;

    readonly List<SceneObject> rows = [];

    int selectRewardIndex;

    UIActivityLuckyWheelChooseRewardData Choice => (UIActivityLuckyWheelChooseRewardData)Data!;

    protected override void OnLoad() => sceneObject.Child("Root/Animation/content/BackGround/CommonBtn").OnClick(Confirm);

    protected override void OnPreShown()
    {
        scrollViewGrid.Clear();
        rows.Clear();
        foreach (var (index, reward) in CH<CActvWheelofFortune>.I(Choice.chooseItemIndex)!.Reward.Index())
        {
            var row = scrollViewGrid.AddItem();
            var look = RewardLook.Of(reward.Typ, reward.Id);
            new ItemNewWidget(row.Child("Item_new")).SetData(reward);
            row.Get<Text>("name").Value = look.Name;
            row.Get<Text>("des").Value = look.Description;
            row.OnClick(() => Select(index));
            rows.Add(row);
        }
        Select(Math.Max(0, Choice.selectRewardIndex));
    }

    void Select(int index)
    {
        selectRewardIndex = index;
        foreach (var (place, row) in rows.Index()) row.Child("Select").Active = place == index;
    }

    void Confirm()
    {
        var choice = Choice;
        Close();
        choice.callBackFn?.Invoke(choice.chooseItemIndex, selectRewardIndex);
    }
}

/// <summary>How likely each prize of the wheel is.</summary>
[Popup("Activity/UIActivityluckyWheelProbability")]
public sealed class UIActivityLuckyWheelDropProb : HistoricPopup
{
    [PopupField("Root/Animation/content/list")] SkelnLoopListView loopListView;

    protected override void OnPreShown()
    {
        var prizes = CH<CActvWheelofFortune>.RawList()
            .SelectMany(field => field.Reward.Select(reward => (field.Probability, reward)))
            .ToList();
        loopListView.SetRows(prizes.Count, (row, index) =>
        {
            var (chance, reward) = prizes[index];
            row.Child("items/di_select").Active = index % 2 == 1;
            row.Get<Text>("items/num").Value = $"{chance / 100f}%";
            row.Get<Text>("items/des").Value = RewardLook.Of(reward.Typ, reward.Id).Name;
            new ItemNewWidget(row.Child("items/Item")).SetData(reward);
        });
    }
}
