namespace UI;

// The heroes at the gates. The one with the fewest stars decides about a gate's bonuses. A broad page shows all gates, a narrow one that
// which was chosen.
public sealed partial class UIDefendGate
{
    const int Doors = 4, Places = 5, FullStars = 15;
    const int PlacedSound = 15220061, StarSound = 15220062, LineSound = 15220063;
    const float RestScale = .7f, RevealStep = .1f;

    /// <summary>Of each bonus from the middle when both are shown.</summary>
    const float LineGap = 4;

    [PopupField("Root/Page1")] SceneObject pageRoot1;

    /// <summary>The first stands for the chosen gate, or for the north gate in a broad page.</summary>
    List<Gate> gates = [];
    List<SceneObject> doorList = [];
    int curSelectDoorIdx;
    long lastChangeHeroId;
    Tween? attrChangeQuence;

    /// <summary>The bonuses before the last hero came.</summary>
    (int Stars, int Lines) bonusBefore;

    static IReadOnlyList<int> HeroesNeeded => MetaConfig.City_Wall_Appoint_Hero_Need;

    bool ShowsAllGates => Columns.IsBroad(pageRoot1);

    IEnumerable<Gate> ShownGates => gates.Take(ShowsAllGates ? Doors : 1);

    void OnLoadPage1()
    {
        gates =
        [
            new Gate(this, pageRoot1, sceneObject.Get<UIDefendGatePop>().TextUnlock),
            .. Enumerable.Range(1, Doors - 1).Select(door => pageRoot1.Child($"Gate{door}"))
                .Select(root => new Gate(this, root, root.Get<Text>("AttrInfo/LockNode/Text"))),
        ];
        doorList = [.. Enumerable.Range(0, Doors).Select(door => pageRoot1.Child($"GateInfo/BG/GateItem{door}"))];
        foreach (var (door, button) in doorList.Index()) button.OnClick(() => OnSwitchDoor(door));
        pageRoot1.Child("InfoBtn").OnClick(() => Explain("MAIL_mail_pop_up_title", "Wall_Appoint_Tips2"));
    }

    void StopPage1() => attrChangeQuence?.Kill();

    void SwitchToPage1()
    {
        if (!CityDefenseGameData.IsDoorOpen(curSelectDoorIdx))
            curSelectDoorIdx = Math.Max(0, Enumerable.Range(0, Doors).FirstOrDefault(CityDefenseGameData.IsDoorOpen, 0));
        UpdatePage1();
        GuideConfig.DoTriigerGuide(TriggerGuideEnum.FirstEnterDefendGateAppoint, 0);
    }

    [PopupEvent(TEventType.UpdateTech)]
    [PopupEvent(TEventType.RefreshTech)]
    void UpdatePage1()
    {
        if (!IsOnGates || Defence.DoorInfo.Count != Doors) return;

        attrChangeQuence?.Kill();
        foreach (var gate in gates.Skip(1)) gate.IsShown = ShowsAllGates;
        foreach (var (door, gate) in ShownGates.Index()) gate.Show(ShowsAllGates ? door : curSelectDoorIdx);
        UpdateDoors();
    }

    void OnSwitchDoor(int door)
    {
        if (door == curSelectDoorIdx) return;

        curSelectDoorIdx = door;
        UpdatePage1();
    }

    /// <summary>Says what opens the gate, and leads to the stages, since they do.</summary>
    void GoToUnlock(int door)
    {
        MenuOepnUtils.CheckFuncOpenState(CityDefenseGameData.KeyOfDoor(door), isShowFalseTips: true);
        Close();
        MainTabs.Switch(TRAIN);
    }

    [PopupEvent(TEventType.OnUIDefendGateSelectHeroOk)]
    void OnUIDefendGateSelectHeroOk(long heroId, int place, int door)
    {
        if (heroId < 1 || heroId == Defence.DoorInfo[door].heroIds[place]) return;

        bonusBefore = BonusOf(door);
        lastChangeHeroId = heroId;
        MessageMgr.Send(new WallAppointHeroReq { door = (uint)door, slot = (uint)place, heroId = heroId });
    }

    /// <summary>Somebody has come, or has left.</summary>
    void OnDoorsChanged()
    {
        UpdatePage1();
        if (lastChangeHeroId == 0 || ShownGates.FirstOrDefault(gate => gate.Heroes.Contains(lastChangeHeroId)) is not { } reached) return;

        reached.PlayArrival(lastChangeHeroId);
        lastChangeHeroId = 0;
        var (stars, lines) = BonusOf(reached.Door);
        if (stars > bonusBefore.Stars || lines > bonusBefore.Lines) PlayBuffChangeAni(reached);
    }

    static List<HeroData> HeroesAt(int door) => [.. Defence.DoorInfo[door].heroIds.Select(HeroGameData.I.GetHeroById).OfType<HeroData>()];

    /// <summary>The stars that count at a gate, 0 while too few heroes are there, and how many of its bonuses work.</summary>
    static (int Stars, int Lines) BonusOf(int door)
    {
        var heroes = HeroesAt(door);
        return (heroes.Count < HeroesNeeded[0] ? 0 : heroes.Min(hero => hero.StarLv), HeroesNeeded.Count(needed => heroes.Count >= needed));
    }

    void UpdateDoors()
    {
        var best = Defence.FreeHeroes.FirstOrDefault();
        foreach (var (door, button) in doorList.Index())
        {
            bool isOpen = CityDefenseGameData.IsDoorOpen(door), isSelected = !ShowsAllGates && door == curSelectDoorIdx;
            var (chosen, other) = (button.Child("Select"), button.Child("Defualt"));
            (chosen.Active, other.Active) = (isSelected, !isSelected);

            var shown = isSelected ? chosen : other;
            int stars = isOpen ? BonusOf(door).Stars : 0;
            shown.Child("StarNode").Active = shown.Child("StarBg").Active = stars > 0;
            shown.Child("LockStatus").Active = !isOpen;
            HeroUtils.SetHeroStarItem(shown.Child("StarNode"), stars);
            other.Child("RedPoint").Active = best != null && Defence.WantsHero(door, best);
        }
    }

    /// <summary>Stars and bonuses appear anew, one after another.</summary>
    void PlayBuffChangeAni(Gate gate)
    {
        var gains = gate.Gains;
        foreach (var node in gains) node.Active = false;

        List<Tween> steps = [];
        foreach (var node in gains)
        {
            steps.Add(Tween.Pause(RevealStep).OnEnd(() =>
            {
                node.Active = true;
                node.FindChild("effect")?.Active = true;
                node.Find<Animation>()?.Play();
                GameAudio.PlayAudioInQ5R8(node.FindChild("effect") != null ? StarSound : LineSound);
            }));
        }
        steps.Add(Tween.Pause(1).OnEnd(() =>
        {
            PlayBuffActiveTips();
            UpdatePage1();
        }));
        attrChangeQuence = Tween.Chain([.. steps]);
    }

    /// <summary>The places of a gate, and under them what its heroes bring.</summary>
    sealed class Gate
    {
        readonly SceneObject root, stars, bonuses, closed;
        readonly Text opensWhen;
        readonly List<SceneObject> places;

        public Gate(UIDefendGate window, SceneObject root, Text opensWhen)
        {
            (this.root, this.opensWhen) = (root, opensWhen);
            (stars, bonuses, closed) =
                (root.Child("AttrInfo/StarInfo"), root.Child("AttrInfo/BuffInfo"), root.Child("AttrInfo/LockNode"));
            closed.OnClick(() => window.GoToUnlock(Door));
            places = [.. Enumerable.Range(0, Places).Select(place => root.Child($"HeroNode/Item{place}"))];
            foreach (var (place, slot) in places.Index())
            {
                slot.OnClick(() => Choose(place));
                slot.Child("LockStatus").OnClick(() => window.GoToUnlock(Door));
                slot.Child("BtnReduct").OnClick(() => MessageMgr.Send(new WallRemoveHeroReq { door = (uint)Door, slot = (uint)place }));
            }

            void Choose(int place)
            {
                if (IsOpen)
                    PopupManager.I.ShowPanel<UIDefendGateHeroSelect>(new UIDefendGateHeroSelectData { doorPos = Door, slotPos = place });
                else
                    window.GoToUnlock(Door);
            }
        }

        public bool IsShown { set => root.Active = value; }

        public int Door { get; private set; }

        /// <summary>The stars and lines that appear anew when they have changed, in their order.</summary>
        public List<SceneObject> Gains { get; private set; } = [];

        public List<long> Heroes => Defence.DoorInfo[Door].heroIds;

        bool IsOpen => CityDefenseGameData.IsDoorOpen(Door);

        public void Show(int door)
        {
            Door = door;
            root.Child("HeroNode").Active = IsOpen || !Columns.IsBroad(root);
            ShowHeroes();
            Gains = [];
            bonuses.Active = true;
            stars.Active = IsOpen;
            closed.Active = !IsOpen;
            opensWhen.Value = LocalizationMgr.Format("DIZI_37", MenuOepnUtils.GetFuncOpenGameLevel(CityDefenseGameData.KeyOfDoor(Door)));

            int count = BonusOf(Door).Stars;
            ShowStars(count);
            ShowLines(Math.Max(count, 1), HeroesAt(Door).Count);
        }

        public void PlayArrival(long hero)
        {
            var slot = places[Heroes.IndexOf(hero)];
            var card = slot.Child("HeroItemNew").Transform;
            GameAudio.PlayAudioInQ5R8(PlacedSound);
            slot.Child("EquipChangeEffect").Active = false;
            slot.Child("EquipChangeEffect").Active = true;
            card.LocalScale = new(.4f);
            Tween.Chain(Tween.Scale(card, new(.8f), .25f), Tween.Scale(card, new(RestScale), .15f));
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

        /// <summary>The stars of today and those of the next step; in the middle when there is only one to show.</summary>
        void ShowStars(int count)
        {
            bool hasNext = count is > 0 and < FullStars;
            stars.Child("Arrow").Active = hasNext;
            ShowStars("StarNodeLeft", hasNext, count);
            if (hasNext) Gains.Add(stars.Child("Arrow"));
            ShowStars("StarNodeRight", hasNext, count + 1);
            ShowStars("StarNodeCenter", !hasNext, Math.Max(count, 1));
        }

        void ShowStars(string name, bool isShown, int count)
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
            int id = 10000 * (Door + 1) + count;
            if (CH<CCityAppoint>.I(id) is not { } now) return;

            var next = CH<CCityAppoint>.I(id + 1);
            var (first, second) = (bonuses.Child("Buff1"), bonuses.Child("Buff2"));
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
            line.Get<Text>("ActiveNumText").Value = works ? $"{heroes}/{needed}" : $"<color=#FF8A75>{heroes}</color>/{needed}";

            // It stands below the stars that bring it.
            var later = line.Get<Text>("NextBuffValueText");
            later.Value = next is [var property, var value] ? $"+{Research.ValueText(property, value)}" : "";
            later.SceneObject.GetOrAdd<CanvasGroup>().Alpha = works ? 1 : .6f;
        }
    }
}
