namespace UI;

/// <summary>The places of a gate, and under them what its heroes bring. The one with the fewest stars decides about that.</summary>
/// <param name="opensWhen">The label for a gate that is still closed.</param>
/// <param name="onClosed">The player has touched something of a closed gate.</param>
sealed class GuardedGate(SceneObject root, Text opensWhen, Action<int> onClosed) : UIWidgetBase(root)
{
    const int Places = 5;
    const int FullStars = 15;
    const float RestScale = .7f;

    /// <summary>How far each bonus stands from the middle when both are shown.</summary>
    const float LineGap = 4;

    [PopupField("HeroNode")] SceneObject guards;
    [PopupField("AttrInfo/StarInfo")] SceneObject stars;
    [PopupField("AttrInfo/BuffInfo")] SceneObject bonuses;
    [PopupField("AttrInfo/LockNode")] SceneObject closed;

    SceneObject[] places = [];

    public int Door { get; private set; }

    /// <summary>The stars and lines that appear anew when they have changed, in their order.</summary>
    public List<SceneObject> Gains { get; private set; } = [];

    public List<long> Heroes => Defence.DoorInfo[Door].heroIds;

    static CityDefenseGameData Defence => CityDefenseGameData.I;

    static IReadOnlyList<int> HeroesNeeded => MetaConfig.City_Wall_Appoint_Hero_Need;

    bool IsOpen => CityDefenseGameData.IsDoorOpen(Door);

    /// <summary>The stars that count at a gate, 0 while too few heroes are there, and how many of its bonuses work.</summary>
    public static (int Stars, int Lines) BonusOf(int door)
    {
        var heroes = HeroesAt(door);
        int stars = heroes.Count < HeroesNeeded[0] ? 0 : heroes.Min(hero => hero.StarLv);
        int lines = HeroesNeeded.Count(needed => heroes.Count >= needed);
        return (stars, lines);
    }

    public void Show(int door)
    {
        Door = door;
        guards.Active = IsOpen || !Columns.IsBroad(rootObj);
        ShowHeroes();
        Gains = [];
        bonuses.Active = true;
        stars.Active = IsOpen;
        closed.Active = !IsOpen;
        opensWhen.Value = IsOpen ? "" : MenuOepnUtils.WhatOpens(CityDefenseGameData.KeyOfDoor(Door));

        int count = BonusOf(Door).Stars;
        ShowStars(count);
        ShowLines(Math.Max(count, 1), HeroesAt(Door).Count);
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

    static List<HeroData> HeroesAt(int door) => [.. Defence.DoorInfo[door].heroIds.Select(HeroGameData.I.GetHeroById).OfType<HeroData>()];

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
        var toReplace = best == null ? [] : Defence.ToReplace(Door, best);
        foreach (var (place, slot) in places.Index())
        {
            var hero = HeroGameData.I.GetHeroById(Heroes[place]);
            var card = slot.Child("HeroItemNew");
            card.Active = slot.Child("BtnReduct").Active = IsOpen && hero != null;
            slot.Child("LockStatus").Active = !IsOpen;
            slot.Child("EmptyStatus").Active = IsOpen && hero == null;
            slot.Child("EmptyStatus/RedPoint").Active = best != null;
            slot.Child("HeroRedPoint").Active = IsOpen && hero != null && toReplace.Contains(hero.HeroId);
            if (!card.Active) continue;

            Tween.KillAll(card.Transform);
            card.Transform.LocalScale = new(RestScale);
            UIHeroNewUtils.SetHeroItemData(card, hero);
        }
    }

    /// <summary>Shows the stars of today and those of the next step; in the middle when there is only one to show.</summary>
    void ShowStars(int count)
    {
        bool hasNext = count is > 0 and < FullStars;
        stars.Child("Arrow").Active = hasNext;
        ShowStarRow("StarNodeLeft", hasNext, count);
        if (hasNext) Gains.Add(stars.Child("Arrow"));
        ShowStarRow("StarNodeRight", hasNext, count + 1);
        ShowStarRow("StarNodeCenter", !hasNext, Math.Max(count, 1));
    }

    void ShowStarRow(string name, bool isShown, int count)
    {
        var row = stars.Child(name);
        row.Active = isShown;
        if (!isShown) return;

        HeroUtils.SetHeroStarItem(row, Math.Min(count, FullStars));
        var group = row.Children.First(group => group.Active);
        foreach (var star in group.Children.Where(star => star.Active))
        {
            star.Get<Image>().Color = Color.White with { A = 0 };
            star.Child("Ico").Active = true;
            star.Child("effect").Active = false;
            Gains.Add(star);
        }
    }

    void ShowLines(int count, int heroes)
    {
        // The rows are numbered by gate, from 1, and stars: 20003 is the second gate with three stars.
        int row = 10000 * (Door + 1) + count;
        if (CH<CCityAppoint>.I(row) is not { } now) return;

        var next = CH<CCityAppoint>.I(row + 1);
        var first = bonuses.Child("Buff1");
        var second = bonuses.Child("Buff2");
        ShowLine(first, now.Buff1, next?.Buff1, heroes, HeroesNeeded[0]);
        ShowLine(second, now.Buff2, next?.Buff2, heroes, HeroesNeeded[1]);

        float distance = first.Active && second.Active ? first.RectTransform.Rect.Height / 2 + LineGap : 0;
        first.Transform.LocalPosition = new(0, distance, 0);
        second.Transform.LocalPosition = new(0, -distance, 0);
    }

    void ShowLine(SceneObject line, List<int> bonus, List<int>? next, int heroes, int needed)
    {
        line.Active = bonus.Count == 2;
        if (!line.Active) return;

        Gains.Add(line);
        bool works = heroes >= needed;
        line.Get<Text>("NameText").Value = PlayerBuffHelper.GetPropDes(bonus[0], bonus[1]);
        line.Get<Text>("ActiveNumText").Value = works ? $"{heroes}/{needed}" : $"{UIHelper.Colored($"{heroes}", "loss")}/{needed}";

        var later = line.Get<Text>("NextBuffValueText");
        later.Value = next is [var property, var value] ? $"+{Research.ShortValueText(property, value)}" : "";
        later.SceneObject.GetOrAdd<CanvasGroup>().Alpha = works ? 1 : .8f;
    }
}
