namespace UI;

/// <summary>
/// The few things that the player has just been given, where he has clicked: no curtain, and nothing to agree to. They fly to their places by
/// themselves.
/// </summary>
public sealed class UIPrizeTips : TipsWindow
{
    /// <summary>In units: over the pointer, where they leave free what is clicked next, and so far from the rims.</summary>
    const float OverPointer = 190, Rim = 130;

    const float HoldSeconds = 1;

    [PopupField("Prizes")] SceneObject prizes;

    /// <summary>What the shown things still have to do.</summary>
    Action? leaving;

    Tween? stay;

    public override string assetPath => "Interchangeable/UIPrizeTips";

    /// <summary>Those that are still shown make way at once.</summary>
    public void Show(IReadOnlyList<TypIDVal> rewards, bool flyAssets, Action? onLeft)
    {
        Leave();
        prizes.Active = true;
        UIHelper.FillList(prizes, rewards.Count, func: (index, cell, _) =>
        {
            new BagItemNewWidget(cell.Children[0]).SetData(rewards[index]);
            UIGetRewardList.PopIn(cell, delay: 0);
        });
        Place();

        leaving = () =>
        {
            foreach (var (reward, cell) in rewards.Zip(prizes.Children))
                if (flyAssets) UIHelper.ShowFlyEffect([reward], cell.Transform);
            prizes.Active = false;
            onLeft?.Invoke();
        };
        stay = Tween.Pause(HoldSeconds).Unscaled().OnEnd(Leave);
    }

    protected override void OnLoad() => prizes.GetOrAdd<CanvasGroup>().Touchable = false;

    void Leave()
    {
        stay?.Kill();
        (var due, leaving, stay) = (leaving, null, null);
        due?.Invoke();
    }

    void Place()
    {
        var place = prizes.RectTransform;
        place.LayoutNow();
        var middle = (Input.Pointer / new Vector2(Screen.Width, Screen.Height) - new Vector2(.5f)) * Screen.Units;
        var most = Vector2.Max((Screen.Units - place.Size) / 2 - new Vector2(Rim), Vector2.Zero);
        place.AnchoredPosition = ToastPlace.Find(Vector2.Clamp(middle + new Vector2(0, OverPointer), -most, most), place.Size);
    }
}
