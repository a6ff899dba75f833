namespace UI;

/// <summary>All possible rewards of the wheel, each with the probability of its field.</summary>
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
