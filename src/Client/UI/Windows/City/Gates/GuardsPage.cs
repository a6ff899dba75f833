namespace UI;

/// <summary>The heroes at the gates. A wide page shows all gates, a narrow one only the selected gate.</summary>
sealed class GuardsPage(SceneObject root) : WindowPart<UIDefendGate>(root)
{
    const int DoorCount = 4;
    const float RevealInterval = .1f;

    /// <summary>On a narrow page, only the first is used and shows the selected gate.</summary>
    GuardedGate[] gates = [];

    SceneObject[] doorButtons = [];
    int selectedDoor;
    long newHeroId;
    Tween? reveal;

    /// <summary>Number of stars and bonus lines before the latest hero was added.</summary>
    (int Stars, int Lines) previousBonus;

    static CityDefenseGameData Defence => CityDefenseGameData.I;

    bool ShowsAllGates => Columns.IsBroad(rootObj);

    IEnumerable<GuardedGate> ShownGates => gates.Take(ShowsAllGates ? DoorCount : 1);

    public void SwitchToPage1()
    {
        if (!CityDefenseGameData.IsDoorOpen(selectedDoor))
            selectedDoor = Enumerable.Range(0, DoorCount).FirstOrDefault(CityDefenseGameData.IsDoorOpen, 0);
        UpdatePage1();
        GuideConfig.DoTriigerGuide(TriggerGuideEnum.FirstEnterDefendGateAppoint, 0);
    }

    protected override void OnLoad()
    {
        gates =
        [
            new(rootObj, Window.sceneObject.Get<UIDefendGatePop>().TextUnlock, GoToUnlock),
            .. Enumerable.Range(1, DoorCount - 1).Select(door => rootObj.Child($"Gate{door}"))
                .Select(gate => new GuardedGate(gate, gate.Get<Text>("AttrInfo/LockNode/Text"), GoToUnlock)),
        ];
        doorButtons = [.. Enumerable.Range(0, DoorCount).Select(door => rootObj.Child($"GateInfo/BG/GateItem{door}"))];
        foreach (var (door, button) in doorButtons.Index()) button.OnClick(() => OnSwitchDoor(door));
        rootObj.Child("InfoBtn").OnClick(() => UIMsgBox.Explain("Wall_Appoint_Tips2"));
    }

    protected override void OnHidden() => reveal?.Kill();

    [PopupEvent(TEventType.UpdateTech)]
    [PopupEvent(TEventType.RefreshTech)]
    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void UpdatePage1()
    {
        if (!rootObj.Active || Defence.DoorInfo.Count != DoorCount) return;

        reveal?.Kill();
        foreach (var gate in gates.Skip(1)) gate.SetRootVisible(ShowsAllGates);
        foreach (var (door, gate) in ShownGates.Index()) gate.Show(ShowsAllGates ? door : selectedDoor);
        UpdateDoors();
    }

    void OnSwitchDoor(int door)
    {
        if (door == selectedDoor) return;

        selectedDoor = door;
        UpdatePage1();
    }

    /// <summary>Tells the player what unlocks the gate, and leads to the stages.</summary>
    void GoToUnlock(int door)
    {
        MenuOepnUtils.CheckFuncOpenState(CityDefenseGameData.KeyOfDoor(door), isShowFalseTips: true);
        Window.Close();
        MainTabs.ReturnToBattleTab();
    }

    [PopupEvent(TEventType.OnUIDefendGateSelectHeroOk)]
    void OnUIDefendGateSelectHeroOk(long heroId, int place, int door)
    {
        if (heroId < 1 || heroId == Defence.DoorInfo[door].heroIds[place]) return;

        previousBonus = Defence.BonusAtGate(door);
        newHeroId = heroId;
        MessageMgr.Send(new WallAppointHeroReq { door = (uint)door, slot = (uint)place, heroId = heroId });
    }

    /// <summary>Called when the heroes at the gates, or the bonds between heroes, have changed.</summary>
    [PopupEvent(TEventType.OnUIRefreshDefendGateRedIcon)]
    void OnDoorsChanged()
    {
        if (!rootObj.Active) return;

        UpdatePage1();
        if (newHeroId == 0 || ShownGates.FirstOrDefault(gate => gate.Heroes.Contains(newHeroId)) is not { } reached)
            return;

        reached.PlayArrival(newHeroId);
        newHeroId = 0;
        var (stars, lines) = Defence.BonusAtGate(reached.Door);
        if (stars > previousBonus.Stars || lines > previousBonus.Lines) PlayBuffChangeAni(reached);
    }

    void UpdateDoors()
    {
        var best = Defence.FreeHeroes.FirstOrDefault();
        foreach (var (door, button) in doorButtons.Index())
        {
            bool isOpen = CityDefenseGameData.IsDoorOpen(door);
            bool isSelected = !ShowsAllGates && door == selectedDoor;
            var chosen = button.Child("Select");
            var other = button.Child("Defualt");
            chosen.Active = isSelected;
            other.Active = !isSelected;

            var shown = isSelected ? chosen : other;
            int stars = isOpen ? Defence.BonusAtGate(door).Stars : 0;
            shown.Child("StarBg").Active = stars > 0;
            shown.Child("StarNode").Active = stars > 0;
            shown.Child("LockStatus").Active = !isOpen;
            HeroUtils.SetHeroStarItem(shown.Child("StarNode"), stars);
            other.Child("RedPoint").Active = best != null && Defence.ShouldSuggestHero(door, best);
        }
    }

    /// <summary>Reveals the gate's stars and bonuses one after another.</summary>
    void PlayBuffChangeAni(GuardedGate gate)
    {
        var gains = gate.Gains;
        foreach (var node in gains) node.Active = false;

        var steps = gains.Select(node => Tween.Pause(RevealInterval).OnEnd(() => Reveal(node)));
        reveal = Tween.Chain([.. steps, Tween.Pause(1).OnEnd(Finish)]);

        static void Reveal(SceneObject node)
        {
            var effect = node.FindChild("effect");
            node.Active = true;
            effect.Alive?.Active = true;
            node.Find<Animation>()?.Play();
            GameAudio.PlayAudioInQ5R8(effect != null ? AudioID.UiCardAppointedStarSingle : AudioID.UiCardAppointedTextSlide);
        }

        void Finish()
        {
            Window.PlayBuffActiveTips();
            UpdatePage1();
        }
    }
}
