namespace UI;

/// <summary>
/// The bonds between heroes, each on a card. The heroes and bonuses of the selected card are shown, and its bond can be sealed once all its
/// heroes have joined.
/// </summary>
sealed class BondsPage(SceneObject root) : WindowPart<UIDefendGate>(root)
{
    const int HeroSlotCount = 6;
    const float FirstCardX = -500, CardSpacing = 195, CardY = 30;
    const float UnlockSeconds = .7f;

    [PopupField("TopNode/Scroll")] UIDefendGatePage2_ScrollRectCenter fan;
    [PopupField("TopNode/Scroll/ViewPort/Content/CloneItem")] SceneObject cardTemplate;
    [PopupField("TopNode/effect3")] SceneObject cardEffect;
    [PopupField("Sum/Scroll")] SkelnLoopListView bonusTotals;
    [PopupField("BottomNode")] BondBonuses bonuses;
    [PopupField("BottomNode/HeroNode/Mask")] SceneObject activationMask;

    readonly Dictionary<int, SceneObject> cards = [];
    List<CHerobondage> bonds = [];
    BondHero[] heroes = [];
    BondActivationEffect activationEffect = null!;
    Tween? unlockTween;

    static CityDefenseGameData Defence => CityDefenseGameData.I;

    /// <summary>The selected bond; null while a fan is being dragged.</summary>
    CHerobondage? CurrentBond => bonds.Find(bond => cards[bond.Id] == fan.CurCenterChildItem);

    public void SwitchToPage2()
    {
        var ready = bonds.Find(Defence.IsActivatable) ?? bonds[0];
        fan.JumpToChildByName(cards[ready.Id].Name);
        UpdatePage2AllCardsStatus();
        GuideConfig.DoTriigerGuide(TriggerGuideEnum.FirstEnterDefendGateFetters, 0);
    }

    protected override void OnLoad()
    {
        heroes = [.. Enumerable.Range(0, HeroSlotCount).Select(place => new BondHero(rootObj.Child($"BottomNode/HeroNode/Item{place}")))];
        activationEffect = new(Window.TouchMask, cardEffect, bonuses);
        bonds = [.. CH<CHerobondage>.RawList().OrderBy(bond => bond.ShowOrder)];
        rootObj.Child("BtnInfo1").OnClick(Explain);
        rootObj.Child("BtnInfo2").OnClick(() => PopupManager.I.ShowPanel<UIDefendGateFettersAdd>());
        activationMask.Child("BtnActive").OnClick(OnClickActiveBtn);
        fan.Centered = OnCentered;
        InitPage2Sv();
    }

    protected override void OnShown() => MessageMgr.RegisterMsg<WallBondageActiveAck>(this, OnRefused);

    protected override void OnHidden() => StopAnimations();

    static void Explain() => UIMsgBox.Push(
        EMsgBoxType.one_nc, "", LocalizationMgr.Get("Bondage_Tips"), new(LocalizationMgr.Get("LC_MENU_confirm_cap")));

    void StopAnimations()
    {
        unlockTween?.Kill();
        activationEffect.Stop();
    }

    void InitPage2Sv()
    {
        cardTemplate.Active = false;
        float width = cardTemplate.RectTransform.Rect.Width;
        foreach (var (index, bond) in bonds.Index())
        {
            var card = cardTemplate.Clone(cardTemplate.Parent);
            cards[bond.Id] = card;
            card.Name = $"Item{bond.Id}";
            card.Active = true;
            card.Transform.LocalPosition = new(width / 2 + FirstCardX + CardSpacing * index, CardY, 0);

            var content = card.Child("RealItem");
            content.Get<Text>("NameBg/Text").Value = LocalizationMgr.Get(bond.Name);
            UIHelper.SetImage(content.Get<Image>("Icon"), bond.Icon);
            content.OnClick(() => fan.JumpToChildByName(card.Name));
        }
    }

    void OnCentered()
    {
        UpdatePage2();
        CheckShowBottomHeroItemAnim();
    }

    /// <summary>Refreshes the page. While a bond is being sealed, this waits until the animation has ended.</summary>
    [PopupEvent(TEventType.OnUIRefreshDefendGateRedIcon)]
    void OnBondsChanged()
    {
        if (!rootObj.Active || activationEffect.IsRunning) return;

        UpdatePage2AllCardsStatus();
        UpdatePage2();
    }

    void UpdatePage2()
    {
        StopAnimations();
        if (CurrentBond is not { } bond) return;

        UpdatePage2CardBuffShow(bond);
        foreach (var (place, hero) in heroes.Index()) hero.Show(bond, place);
        activationMask.Active = Defence.IsActivatable(bond) && !MessageMgr.IsAnswerPending(typeof(WallBondageActiveAck));
    }

    void UpdatePage2CardBuffShow(CHerobondage bond) => bonuses.Show(bond, Defence.IsActive(bond));

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void OnScreenLayoutChanged()
    {
        if (rootObj.Active) UpdatePage2AllCardsStatus();
    }

    void UpdatePage2AllCardsStatus()
    {
        if (Columns.IsBroad(rootObj)) UIDefendGateFettersAdd.Show(bonusTotals);
        foreach (var bond in bonds)
            ShowCard(cards[bond.Id], Defence.IsActive(bond), Defence.IsActivatable(bond));
    }

    static void ShowCard(SceneObject card, bool isActive, bool isReady)
    {
        var content = card.Child("RealItem");
        foreach (string picture in new[] { "", "Icon", "NameBg", "Frame" })
            content.Child(picture).Get<Image>().Grey = !isActive;
        content.Get<Text>("NameBg/Text").Color = isActive ? Theme.Color("gold") : BondBonuses.InactiveColor;
        content.Child("RedIco").Active = isReady;
    }

    /// <summary>Plays the unlocking animation for each newly met hero, once in each of their bonds.</summary>
    void CheckShowBottomHeroItemAnim()
    {
        if (CurrentBond is not { } bond) return;

        List<BondHero> opening = [];
        foreach (var (place, hero) in bond.Bondage.Index())
        {
            string seen = $"Bond_{bond.Id}_{place}";
            if (!Defence.HasJoined(bond, hero) || GamePlayerPrefs.GetBoolByRole(seen)) continue;

            GamePlayerPrefs.SetByRole(seen, true);
            opening.Add(heroes[place]);
        }

        if (opening is []) return;

        activationMask.Active = false;
        foreach (var hero in opening) hero.Unlock();
        unlockTween = Tween.Chain(
            Tween.Pause(UnlockSeconds).OnEnd(() => opening.ForEach(hero => hero.RemoveLock())),
            Tween.Pause(1).OnEnd(UpdatePage2));
    }

    /// <summary>Requests to seal the bond. The button stays hidden while the answer is pending.</summary>
    void OnClickActiveBtn()
    {
        if (CurrentBond is not { } bond || !Defence.IsActivatable(bond)) return;

        activationMask.Active = false;
        MessageMgr.Send(new WallBondageActiveReq { bondageId = bond.Id });
    }

    void OnRefused(WallBondageActiveAck answer)
    {
        if (answer.err != ErrCodeSuccess) UpdatePage2();
    }

    [PopupEvent(TEventType.OnUIDefendGateActiveFetters)]
    void OnUIDefendGateActiveFetters(int bondId)
    {
        if (!rootObj.Active || CurrentBond?.Id != bondId) return;

        unlockTween?.Kill();
        ShowCard(cards[bondId], isActive: true, isReady: false);
        activationEffect.Play(cards[bondId].Child("RealItem"), then: FinishActivation);
    }

    void FinishActivation()
    {
        Window.PlayBuffActiveTips();
        UpdatePage2AllCardsStatus();
        UpdatePage2();
    }
}
