namespace UI;

/// <summary>A gate's hero slots, with its bonuses below them.</summary>
/// <param name="opensWhen">Label that says when a locked gate opens.</param>
/// <param name="onClosed">Called with the gate's index when the player clicks a slot or the label of a locked gate.</param>
sealed class GuardedGate(SceneObject root, Text opensWhen, Action<int> onClosed) : UIWidgetBase(root)
{
    const int Places = 5;
    const int MaxStars = 15;
    const float RestScale = .7f;

    const float HalfLineGap = 4;

    [PopupField("HeroNode")] SceneObject guards;
    [PopupField("AttrInfo/StarInfo")] SceneObject stars;
    [PopupField("AttrInfo/BuffInfo")] SceneObject bonuses;
    [PopupField("AttrInfo/LockNode")] SceneObject closed;

    SceneObject[] places = [];

    public int Door { get; private set; }

    /// <summary>Stars, arrow and bonus lines, in the order in which they are revealed after a change.</summary>
    public IReadOnlyList<SceneObject> Gains { get; private set; } = [];

    public List<long> Heroes => Defence.DoorInfo[Door].heroIds;

    static CityDefenseGameData Defence => CityDefenseGameData.I;

    bool IsOpen => CityDefenseGameData.IsDoorOpen(Door);

    public void Show(int door)
    {
        Door = door;
        guards.Active = IsOpen || !Columns.IsBroad(rootObj);
        ShowHeroes();
        bonuses.Active = true;
        stars.Active = IsOpen;
        closed.Active = !IsOpen;
        opensWhen.Value = IsOpen ? "" : MenuOepnUtils.GetUnlockHint(CityDefenseGameData.KeyOfDoor(Door));

        int count = Defence.BonusAtGate(Door).Stars;
        Gains = [.. ShowStars(count), .. ShowLines(Math.Max(count, 1))];
    }

    public void PlayArrival(long hero)
    {
        var slot = places[Heroes.IndexOf(hero)];
        var card = slot.Child("HeroItemNew").Transform;
        GameAudio.PlayAudioInQ5R8(AudioID.UiCardAppointed);
        UIHelper.Burst(slot.Child("EquipChangeEffect"));
        card.LocalScale = new(.4f);
        Tween.Chain(Tween.Scale(card, new(.8f), .25f), Tween.Scale(card, new(RestScale), .15f));
    }

    protected override void OnInit()
    {
        closed.OnClick(() => onClosed(Door));
        places = [.. Enumerable.Range(0, Places).Select(place => guards.Child($"Item{place}"))];
        foreach (var (place, slot) in places.Index())
        {
            slot.OnClick(() => Choose(place));
            slot.Child("LockStatus").OnClick(() => onClosed(Door));
            slot.Child("BtnReduct").OnClick(() => MessageMgr.SendOnce(new WallRemoveHeroReq { door = (uint)Door, slot = (uint)place }));
        }
    }

    void Choose(int place)
    {
        if (IsOpen)
            PopupManager.I.ShowPanel<UIDefendGateHeroSelect>(new UIDefendGateHeroSelectData { doorPos = Door, slotPos = place });
        else
            onClosed(Door);
    }

    void ShowHeroes()
    {
        var best = Defence.FreeHeroes.FirstOrDefault();
        var toReplace = best == null ? [] : Defence.GetWeakerHeroes(Door, best);
        foreach (var (slot, id) in places.Zip(Heroes))
        {
            var guard = IsOpen ? HeroGameData.I.GetHeroById(id) : null;
            slot.Child("LockStatus").Active = !IsOpen;
            slot.Child("EmptyStatus").Active = IsOpen && guard == null;
            slot.Child("EmptyStatus/RedPoint").Active = best != null;
            slot.Child("HeroRedPoint").Active = guard != null && toReplace.Contains(guard.HeroId);
            ShowGuard(slot, guard);
        }
    }

    static void ShowGuard(SceneObject slot, HeroData? guard)
    {
        var card = slot.Child("HeroItemNew");
        card.Active = guard != null;
        slot.Child("BtnReduct").Active = guard != null;
        if (guard == null) return;

        Tween.KillAll(card.Transform);
        card.Transform.LocalScale = new(RestScale);
        UIHeroNewUtils.SetHeroItemData(card, guard);
    }

    /// <summary>
    /// Shows the current stars and those of the next step. If there are no stars yet, only shows the first; if there are no more, only the
    /// current ones.
    /// </summary>
    /// <returns>The nodes to reveal after a change.</returns>
    List<SceneObject> ShowStars(int count)
    {
        bool hasNext = count is > 0 and < MaxStars;
        var now = stars.Child("StarNodeLeft");
        var arrow = stars.Child("Arrow");
        var next = stars.Child("StarNodeRight");
        var only = stars.Child("StarNodeCenter");
        now.Active = hasNext;
        arrow.Active = hasNext;
        next.Active = hasNext;
        only.Active = !hasNext;
        return hasNext
            ? [.. ShowStarRow(now, count), arrow, .. ShowStarRow(next, count + 1)]
            : ShowStarRow(only, Math.Max(count, 1));
    }

    static List<SceneObject> ShowStarRow(SceneObject row, int count)
    {
        HeroUtils.SetHeroStarItem(row, Math.Min(count, MaxStars));
        var group = row.Children.First(group => group.Active);
        List<SceneObject> shown = [.. group.Children.Where(star => star.Active)];
        foreach (var star in shown)
        {
            star.Get<Image>().Color = Color.White with { A = 0 };
            star.Child("Ico").Active = true;
            star.Child("effect").Active = false;
        }

        return shown;
    }

    /// <summary>Shows the gate's bonuses for the given number of stars, one per line.</summary>
    /// <returns>The visible lines.</returns>
    IEnumerable<SceneObject> ShowLines(int count)
    {
        if (CityDefenseGameData.GateRow(Door, count) is not { } now) return [];

        var next = CityDefenseGameData.GateRow(Door, count + 1);
        int heroes = Defence.HeroesAtGate(Door).Count;
        var needed = CityDefenseGameData.HeroesNeeded;
        var first = bonuses.Child("Buff1");
        var second = bonuses.Child("Buff2");
        ShowLine(first, now.Buff1, next?.Buff1, heroes, needed[0]);
        ShowLine(second, now.Buff2, next?.Buff2, heroes, needed[1]);

        float distance = first.Active && second.Active ? first.RectTransform.Rect.Height / 2 + HalfLineGap : 0;
        first.Transform.LocalPosition = new(0, distance, 0);
        second.Transform.LocalPosition = new(0, -distance, 0);
        return new[] { first, second }.Where(line => line.Active);
    }

    static void ShowLine(SceneObject line, List<int> bonus, List<int>? next, int heroes, int needed)
    {
        line.Active = bonus.Count == 2;
        if (!line.Active) return;

        bool works = heroes >= needed;
        line.Get<Text>("NameText").Value = PlayerBuffHelper.GetPropDes(bonus[0], bonus[1]);
        line.Get<Text>("ActiveNumText").Value = works ? $"{heroes}/{needed}" : $"{UIHelper.Colored($"{heroes}", "loss")}/{needed}";

        var later = line.Get<Text>("NextBuffValueText");
        later.Value = next is [var property, var value] ? $"+{Research.ShortValueText(property, value)}" : "";
        later.SceneObject.GetOrAdd<CanvasGroup>().Alpha = works ? 1 : .8f;
    }
}
