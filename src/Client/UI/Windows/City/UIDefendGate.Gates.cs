namespace UI;

// The heroes at the gates. The one with the fewest stars decides about a gate's bonuses.
public sealed partial class UIDefendGate
{
    const int Doors = 4, Places = 5, FullStars = 15;
    const int PlacedSound = 15220061, StarSound = 15220062, LineSound = 15220063;
    const float RestScale = .7f, RevealStep = .1f;

    /// <summary>Apart from the middle when both bonuses are shown.</summary>
    const float LineDistance = 40;

    [PopupField("Root/Page1")] SceneObject pageRoot1;
    [PopupField("Root/Page1/AttrInfo/StarInfo")] SceneObject buffStarInfoNode;
    [PopupField("Root/Page1/AttrInfo/BuffInfo")] SceneObject buffAttrInfoNode;
    [PopupField("Root/Page1/AttrInfo/LockNode")] SceneObject lockNoticeTextNode;

    readonly List<SceneObject> attrAnimNodeList = [];
    List<SceneObject> heroSlotList = [], doorList = [];
    int curSelectDoorIdx;
    long lastChangeHeroId;
    Tween? attrChangeQuence;

    /// <summary>The bonuses before the last hero came.</summary>
    (int Stars, int Lines) bonusBefore;

    static IReadOnlyList<int> HeroesNeeded => MetaConfig.City_Wall_Appoint_Hero_Need;

    void OnLoadPage1()
    {
        heroSlotList = [.. Enumerable.Range(0, Places).Select(place => pageRoot1.Child($"HeroNode/Item{place}"))];
        doorList = [.. Enumerable.Range(0, Doors).Select(door => pageRoot1.Child($"GateInfo/BG/GateItem{door}"))];
        foreach (var (place, slot) in heroSlotList.Index())
        {
            slot.OnClick(() => OnClickHeroSlot(place));
            slot.Child("LockStatus").OnClick(GoToCurDoorUnlockAccess);
            slot.Child("BtnReduct")
                .OnClick(() => MessageMgr.Send(new WallRemoveHeroReq { door = (uint)curSelectDoorIdx, slot = (uint)place }));
        }
        foreach (var (door, button) in doorList.Index()) button.OnClick(() => OnSwitchDoor(door));
        pageRoot1.Child("InfoBtn").OnClick(() => Explain("MAIL_mail_pop_up_title", "Wall_Appoint_Tips2"));
        lockNoticeTextNode.OnClick(GoToCurDoorUnlockAccess);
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

        UpdateHeroSlots();
        UpdateBuffInfo();
        UpdateDoors();
    }

    void OnSwitchDoor(int door)
    {
        if (door == curSelectDoorIdx) return;

        curSelectDoorIdx = door;
        UpdatePage1();
    }

    void OnClickHeroSlot(int place)
    {
        if (CityDefenseGameData.IsDoorOpen(curSelectDoorIdx))
            PopupManager.I.ShowPanel<UIDefendGateHeroSelect>(
                new UIDefendGateHeroSelectData { doorPos = curSelectDoorIdx, slotPos = place });
        else
            GoToCurDoorUnlockAccess();
    }

    /// <summary>Says what opens the gate, and leads to the stages, since they do.</summary>
    void GoToCurDoorUnlockAccess()
    {
        MenuOepnUtils.CheckFuncOpenState(CityDefenseGameData.KeyOfDoor(curSelectDoorIdx), isShowFalseTips: true);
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
        int arrived = Defence.DoorInfo[curSelectDoorIdx].heroIds.IndexOf(lastChangeHeroId);
        if (lastChangeHeroId == 0 || arrived < 0) return;

        lastChangeHeroId = 0;
        PlayArrival(heroSlotList[arrived]);
        var (stars, lines) = BonusOf(curSelectDoorIdx);
        if (stars > bonusBefore.Stars || lines > bonusBefore.Lines) PlayBuffChangeAni();
    }

    static List<HeroData> HeroesAt(int door) => [.. Defence.DoorInfo[door].heroIds.Select(HeroGameData.I.GetHeroById).OfType<HeroData>()];

    /// <summary>The stars that count at a gate, 0 while too few heroes are there, and how many of its bonuses work.</summary>
    static (int Stars, int Lines) BonusOf(int door)
    {
        var heroes = HeroesAt(door);
        return (heroes.Count < HeroesNeeded[0] ? 0 : heroes.Min(hero => hero.StarLv), HeroesNeeded.Count(needed => heroes.Count >= needed));
    }

    void UpdateHeroSlots()
    {
        bool isOpen = CityDefenseGameData.IsDoorOpen(curSelectDoorIdx);
        var best = Defence.FreeHeroes.FirstOrDefault();
        var toReplace = best == null ? [] : Defence.ToReplace(curSelectDoorIdx, best);
        foreach (var (place, slot) in heroSlotList.Index())
        {
            var hero = HeroGameData.I.GetHeroById(Defence.DoorInfo[curSelectDoorIdx].heroIds[place]);
            var card = slot.Child("HeroItemNew");
            card.Active = slot.Child("BtnReduct").Active = isOpen && hero != null;
            slot.Child("LockStatus").Active = !isOpen;
            slot.Child("EmptyStatus").Active = isOpen && hero == null;
            slot.Child("EmptyStatus/RedPoint").Active = best != null;
            slot.Child("HeroRedPoint").Active = isOpen && hero != null && toReplace.Contains(hero.HeroId);
            if (!card.Active) continue;

            Tween.KillAll(card.Transform);
            card.Transform.LocalScale = new(RestScale);
            UIHeroNewUtils.SetHeroItemData(card, hero);
        }
    }

    static void PlayArrival(SceneObject slot)
    {
        var card = slot.Child("HeroItemNew").Transform;
        GameAudio.PlayAudioInQ5R8(PlacedSound);
        slot.Child("EquipChangeEffect").Active = false;
        slot.Child("EquipChangeEffect").Active = true;
        card.LocalScale = new(.4f);
        Tween.Chain(Tween.Scale(card, new(.8f), .25f), Tween.Scale(card, new(RestScale), .15f));
    }

    void UpdateDoors()
    {
        var best = Defence.FreeHeroes.FirstOrDefault();
        foreach (var (door, button) in doorList.Index())
        {
            bool isOpen = CityDefenseGameData.IsDoorOpen(door), isSelected = door == curSelectDoorIdx;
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

    void UpdateBuffInfo()
    {
        attrChangeQuence?.Kill();
        attrAnimNodeList.Clear();
        bool isOpen = CityDefenseGameData.IsDoorOpen(curSelectDoorIdx);
        buffAttrInfoNode.Active = true;
        buffStarInfoNode.Active = isOpen;
        lockNoticeTextNode.Active = !isOpen;
        sceneObject.Get<UIDefendGatePop>().TextUnlock.Value =
            LocalizationMgr.Format("DIZI_37", MenuOepnUtils.GetFuncOpenGameLevel(CityDefenseGameData.KeyOfDoor(curSelectDoorIdx)));

        int stars = BonusOf(curSelectDoorIdx).Stars;
        ShowStars(stars);
        ShowLines(Math.Max(stars, 1), HeroesAt(curSelectDoorIdx).Count);
    }

    /// <summary>The stars of today and those of the next step; in the middle when there is only one to show.</summary>
    void ShowStars(int stars)
    {
        bool hasNext = stars is > 0 and < FullStars;
        buffStarInfoNode.Child("Arrow").Active = hasNext;
        ShowStars("StarNodeLeft", hasNext, stars);
        if (hasNext) attrAnimNodeList.Add(buffStarInfoNode.Child("Arrow"));
        ShowStars("StarNodeRight", hasNext, stars + 1);
        ShowStars("StarNodeCenter", !hasNext, Math.Max(stars, 1));
    }

    void ShowStars(string name, bool isShown, int stars)
    {
        var row = buffStarInfoNode.Child(name);
        row.Active = isShown;
        if (!isShown) return;

        HeroUtils.SetHeroStarItem(row, Math.Min(stars, FullStars));
        var group = row.Children.First(group => group.Active);
        foreach (var star in group.Children.Where(star => star.Active))
        {
            star.Get<Image>().Color = Color.White with { A = 0 };
            star.Child("Ico").Active = true;
            star.Child("effect").Active = false;
            attrAnimNodeList.Add(star);
        }
    }

    void ShowLines(int stars, int heroes)
    {
        int id = 10000 * (curSelectDoorIdx + 1) + stars;
        if (CH<CCityAppoint>.I(id) is not { } now) return;

        var next = CH<CCityAppoint>.I(id + 1);
        var (first, second) = (buffAttrInfoNode.Child("Buff1"), buffAttrInfoNode.Child("Buff2"));
        ShowLine(first, now.Buff1, next?.Buff1, heroes, HeroesNeeded[0]);
        ShowLine(second, now.Buff2, next?.Buff2, heroes, HeroesNeeded[1]);

        float distance = first.Active && second.Active ? LineDistance : 0;
        first.Transform.LocalPosition = new(0, distance, 0);
        second.Transform.LocalPosition = new(0, -distance, 0);
    }

    void ShowLine(SceneObject line, List<int> bonus, List<int>? next, int heroes, int needed)
    {
        line.Active = bonus.Count == 2;
        if (!line.Active) return;

        attrAnimNodeList.Add(line);
        bool works = heroes >= needed;
        line.Get<Text>("NameText").Value = PlayerBuffHelper.GetPropDes(bonus[0], bonus[1]);
        line.Get<Text>("ActiveNumText").Value = works ? $"{heroes}/{needed}" : $"<color=#FF8A75>{heroes}</color>/{needed}";

        // It stands below the stars that bring it.
        var later = line.Get<Text>("NextBuffValueText");
        later.Value = next is [var property, var value] ? $"+{Research.ValueText(property, value)}" : "";
        later.SceneObject.GetOrAdd<CanvasGroup>().Alpha = works ? 1 : .6f;
    }

    /// <summary>Stars and bonuses appear anew, one after another.</summary>
    void PlayBuffChangeAni()
    {
        foreach (var node in attrAnimNodeList) node.Active = false;

        List<Tween> steps = [];
        foreach (var node in attrAnimNodeList)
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
}
