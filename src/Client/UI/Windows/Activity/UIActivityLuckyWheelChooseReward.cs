namespace UI;

public sealed class UIActivityLuckyWheelChooseRewardData : PopupData
{
    /// <summary>The wheel's field to choose a reward for.</summary>
    public int chooseItemIndex;

    /// <summary>Index of the selected reward; negative if none is selected.</summary>
    public int selectRewardIndex;

    /// <summary>Called with the field and the index of the chosen reward.</summary>
    public Action<int, int>? callBackFn;
}

/// <summary>Lets the player choose the reward for a field of the wheel.</summary>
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
            ShowReward(row, reward);
            row.OnClick(() => Select(index));
            rows.Add(row);
        }

        Select(Math.Max(0, Choice.selectRewardIndex));
    }

    static void ShowReward(SceneObject row, CValTypId_isi reward)
    {
        var look = RewardLook.Of(reward.Typ, reward.Id);
        new ItemNewWidget(row.Child("Item_new")).SetData(reward);
        row.Get<Text>("name").Value = look.Name;
        row.Get<Text>("des").Value = look.Description;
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
