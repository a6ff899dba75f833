namespace UI;

/// <summary>
/// Panel over the hero that the player has clicked, with buttons to use the hero or to show details. If the hero replaces a leader, the
/// hero's card flies into the line-up.
/// </summary>
public sealed class UISelectedHeroItem(SceneObject root) : UIWidgetBase(root)
{
    const string FlightClip = "fly";
    const float FlightTime = .8f;

    static readonly (string Node, HeroType Quality)[] glows =
    [
        ("ui_card_green", HeroType.Green),
        ("ui_card_blue", HeroType.Blue),
        ("ui_card_purple", HeroType.Purple),
        ("ui_card_orange", HeroType.Orange),
    ];

    [PopupField("SelectedItem")] SceneObject panel;
    [PopupField("Locked")] SceneObject waiting;

    UITop lineUp = null!;

    /// <summary>Null if no hero is selected.</summary>
    HeroData? chosen;

    Phase phase;
    NTimer.Timer? flight;

    /// <summary>Steps of adding the selected hero to the line-up.</summary>
    enum Phase
    {
        /// <summary>The panel is shown over the hero's card.</summary>
        Selected,

        /// <summary>Waiting for the player to click the leader who will be replaced.</summary>
        AwaitingTap,

        Flying,
    }

    /// <summary>Sets the line-up that the heroes join.</summary>
    public void SetTarget(UITop target)
    {
        lineUp = target;
        lineUp.Tapped = ReplaceLeader;
    }

    public void Choose(HeroData hero, SceneObject card)
    {
        Cancel();
        chosen = hero;
        phase = Phase.Selected;
        panel.Active = true;
        PlaceOver(card);
        panel.Child("UseBtn").Active = lineUp.AcceptsHero;
        ShowHero(panel, hero);
        panel.Child("HeroItem").OnClick(Cancel);
    }

    /// <summary>
    /// Selects the same hero again after the cards have moved. Cancels the selection if the hero is no longer available, or if the line-up
    /// has left before the player has clicked the leader to replace.
    /// </summary>
    public void Follow(List<HeroData> free, UIGrid cards)
    {
        if (chosen == null || phase == Phase.Flying) return;

        int place = free.FindIndex(hero => hero.HeroId == chosen.HeroId);
        if (place >= 0 && phase == Phase.Selected)
        {
            cards.SceneObject.RectTransform.LayoutNow();
            Choose(free[place], cards.MList[place]);
        }
        else if (place < 0 || !lineUp.AcceptsHero)
        {
            Cancel();
        }
    }

    /// <summary>Cancels the selection. A hero who is already on the way to the line-up joins it immediately instead.</summary>
    public void Cancel()
    {
        if (chosen != null && phase == Phase.Flying)
            FinishFlight();
        else
            ClearSelection();
    }

    protected override void OnInit()
    {
        panel.Child("UseBtn").OnClick(Use);
        panel.Child("InfoBtn").OnClick(ShowDetails);
        waiting.OnClick(Cancel);
    }

    static void ShowHero(SceneObject card, HeroData hero)
    {
        UIHeroNewUtils.SetHeroItemData(card.Child("HeroItem"), hero);
        card.Get<Text>("Attack/Text").Value = $"{hero.Power}";
    }

    /// <summary>Moves the panel over the card, but keeps its buttons on the page.</summary>
    void PlaceOver(SceneObject card)
    {
        var page = rootObj.RectTransform;
        var place = page.ToLocal(card.Transform.Position);
        float lowest = page.Rect.Min.Y - panel.RectTransform.Rect.Min.Y;
        panel.Transform.Position = page.ToWorld(place with { Y = Math.Max(place.Y, lowest) });
    }

    void ShowDetails()
    {
        if (chosen != null)
            PopupManager.I.ShowLayer<HeroShowView>(new UIHeroInfoPopData { heroData = chosen, isGet = true });
    }

    /// <summary>Adds the hero if the slot is empty. Otherwise waits until the player clicks the leader to replace.</summary>
    void Use()
    {
        if (chosen == null) return;

        panel.Active = false;
        lineUp.SetAwaitingTap(true);
        if (!lineUp.HasHero)
        {
            Fly();
            return;
        }

        phase = Phase.AwaitingTap;
        waiting.Active = true;
        ResetCard();
        ShowHero(waiting, chosen);
        foreach (var (node, quality) in glows) waiting.Child(node).Active = (int)quality == chosen.Quality;
    }

    /// <summary>Resets the card to its position before the last flight.</summary>
    void ResetCard()
    {
        var motion = waiting.Get<Animation>();
        motion.Find(FlightClip)!.Time = 0;
        motion.ApplyPose();
    }

    void ReplaceLeader()
    {
        if (chosen == null || phase != Phase.AwaitingTap) return;

        waiting.Get<Animation>().Play(FlightClip);
        Fly();
    }

    void Fly()
    {
        phase = Phase.Flying;
        flight = NTimer.CountDownNoPool(FlightTime, FinishFlight);
    }

    void FinishFlight()
    {
        var hero = chosen!;
        ClearSelection();
        lineUp.SetLeader(hero);
    }

    void ClearSelection()
    {
        NTimer.SafeDestroy(ref flight);
        chosen = null;
        waiting.Active = false;
        panel.Active = false;
        lineUp.SetAwaitingTap(false);
    }
}
