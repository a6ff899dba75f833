namespace UI;

/// <summary>The event with summoned monsters. They are fought on the map, so the page only shows a picture.</summary>
public sealed class UIActivitySummonMonster(SceneObject root) : UIActivityModule<ActivitySummonMonsterModule>(root)
{
    protected override void OnRefresh() { }
}

/// <summary>Banner with the rewards for monsters and a button that leads to the map.</summary>
public sealed class UIActivitySummonMonsterBanner(SceneObject root) : UIActivityBanner(root)
{
    const string MapKey = "UnlockWorldBtn";

    /// <summary>Task type that is done on the map.</summary>
    const int TaskOnMap = 2002;

    [PopupField("Rewards/List/mask/Content")] SceneObject itemRoot;
    [PopupField("Challenge_button")] SceneObject challengeBtn;
    [PopupField("unlock_txt")] Text unlockText;

    protected override void OnInit()
    {
        base.OnInit();
        challengeBtn.OnClick(() => TaskUtils.GoTo(TaskOnMap));
    }

    protected override void OnRefresh()
    {
        base.OnRefresh();
        bool isOpen = MenuOepnUtils.CheckFuncOpenState(MapKey);
        challengeBtn.Active = isOpen;
        unlockText.SceneObject.Active = !isOpen;
        unlockText.Value = MenuOepnUtils.GetUnlockHint(MapKey);
        FillRewards(itemRoot, data.rewards);
    }
}
