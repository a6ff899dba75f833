namespace UI;

// The bonds: cards in a fan. The one in the middle shows its heroes and bonuses, and can be sealed once all of them have joined.
public sealed partial class UIDefendGate
{
    const int ShownHeroes = 6, SealSound = 15220064, LitSound = 15220065;
    const float FirstCardX = -500, CardDistance = 195, CardY = 30;
    const float UnlockSeconds = .7f, CardSeconds = 2.2f, GlowSeconds = 1.5f;

    /// <summary>For names and bonuses on dark paper.</summary>
    static readonly Color activeColor = Color.Parse("FED615"), restingColor = Color.Parse("B6B6B6");

    [PopupField("Root/Page2")] SceneObject pageRoot2;
    [PopupField("Root/Page2/TopNode/Scroll")] UIDefendGatePage2_ScrollRectCenter p2ScorllRectScript;
    [PopupField("Root/Page2/TopNode/Scroll/ViewPort/Content")] SceneObject p2ScorllRectContent;
    [PopupField("Root/Page2/TopNode/Scroll/ViewPort/Content/CloneItem")] SceneObject p2ScorllRectCloneItem;
    [PopupField("Root/Page2/Sum/Scroll")] SkelnLoopListView bonusSum;
    [PopupField("Root/Page2/TopNode/effect3")] SceneObject cardEffect;
    [PopupField("Root/Page2/BottomNode/AttrText1")] Text page2AttrTx1;
    [PopupField("Root/Page2/BottomNode/AttrText2")] Text page2AttrTx2;
    [PopupField("Root/Page2/BottomNode/HeroNode/Mask")] SceneObject herosMask;

    readonly Dictionary<int, SceneObject> cards = [];
    List<SceneObject> p2HeroItemsList = [];
    List<CHerobondage> cfgList = [];
    Tween? page2Quence, page2Quence2;

    /// <summary>Null while the cards are being dragged.</summary>
    CHerobondage? CurrentBond => cfgList.Find(bond => cards[bond.Id] == p2ScorllRectScript.CurCenterChildItem);

    SceneObject Bottom => pageRoot2.Child("BottomNode");

    void OnLoadPage2()
    {
        p2HeroItemsList = [.. Enumerable.Range(0, ShownHeroes).Select(place => Bottom.Child($"HeroNode/Item{place}"))];
        cfgList = [.. CH<CHerobondage>.RawList().OrderBy(bond => bond.ShowOrder)];
        pageRoot2.Child("BtnInfo1").OnClick(() => Explain("", "Bondage_Tips"));
        pageRoot2.Child("BtnInfo2").OnClick(() => PopupManager.I.ShowPanel<UIDefendGateFettersAdd>());
        herosMask.Child("BtnActive").OnClick(OnClickActiveBtn);
        p2ScorllRectScript.Centered = OnCentered;
        InitPage2Sv();
    }

    void ListenToPage2() => MessageMgr.RegisterMsg<WallBondageActiveAck>(this, OnRefused);

    void StopPage2()
    {
        page2Quence?.Kill();
        page2Quence2?.Kill();
    }

    void SwitchToPage2()
    {
        var ready = cfgList.Find(Defence.IsActivatable) ?? cfgList[0];
        p2ScorllRectScript.JumpToChildByName(cards[ready.Id].Name);
        UpdatePage2AllCardsStatus();
        GuideConfig.DoTriigerGuide(TriggerGuideEnum.FirstEnterDefendGateFetters, 0);
    }

    void InitPage2Sv()
    {
        p2ScorllRectCloneItem.Active = false;
        float width = p2ScorllRectCloneItem.RectTransform.Rect.Width;
        foreach (var (index, bond) in cfgList.Index())
        {
            var card = cards[bond.Id] = p2ScorllRectCloneItem.Clone(p2ScorllRectContent);
            card.Name = $"Item{bond.Id}";
            card.Active = true;
            card.Transform.LocalPosition = new(width / 2 + FirstCardX + CardDistance * index, CardY, 0);

            var face = card.Child("RealItem");
            face.Get<Text>("NameBg/Text").Value = LocalizationMgr.Get(bond.Name);
            UIHelper.SetImage(face.Get<Image>("Icon"), bond.Icon);
            face.OnClick(() => p2ScorllRectScript.JumpToChildByName(card.Name));
        }
    }

    void OnCentered()
    {
        UpdatePage2();
        CheckShowBottomHeroItemAnim();
    }

    /// <summary>While a bond is being sealed, the page is drawn at the end of that.</summary>
    void OnBondsChanged()
    {
        if (touchMask.Active) return;

        UpdatePage2AllCardsStatus();
        UpdatePage2();
    }

    void UpdatePage2()
    {
        StopPage2();
        touchMask.Active = cardEffect.Active = false;
        if (CurrentBond is not { } bond) return;

        UpdatePage2CardBuffShow(bond);
        foreach (var (place, item) in p2HeroItemsList.Index()) ShowHero(item, bond, place);
        herosMask.Active = Defence.IsActivatable(bond);
    }

    void UpdatePage2CardBuffShow(CHerobondage bond)
    {
        bool hasTwo = bond.Buff2.Count == 2;
        Bottom.Child("AttrBg1").Active = !hasTwo;
        Bottom.Child("AttrBg2").Active = hasTwo;
        Bottom.Child("AttrEffect1").Active = Bottom.Child("AttrEffect2").Active = false;
        page2AttrTx1.Value = PlayerBuffHelper.GetPropDes(bond.Buff1[0], bond.Buff1[1]);
        page2AttrTx2.Value = hasTwo ? PlayerBuffHelper.GetPropDes(bond.Buff2[0], bond.Buff2[1]) : "";
        foreach (var line in new[] { page2AttrTx1, page2AttrTx2 })
        {
            line.Transform.LocalScale = Vector3.One;
            line.Color = Defence.IsActive(bond) ? activeColor : restingColor;
        }
    }

    static void ShowHero(SceneObject item, CHerobondage bond, int place)
    {
        item.Active = place < bond.Bondage.Count;
        if (!item.Active) return;

        int id = bond.Bondage[place];
        var row = CH<CR8Hero>.I(id)!;
        ShowPerson(item.Child("HeroItemNew"), row);
        item.Get<Text>("NameBg/Text").Value = LocalizationMgr.Get(row.Name);
        HeroFigure.ShowGrade(item.Get<Image>("GradeBG/BG"), item.Get<Image>("GradeBG/BG/Ico"), row);
        item.Child("ActiveEffect").Active = false;
        ShowLock(item, isLocked: !Defence.HasMet(bond, id), isOpening: false);
        item.OnClick(() => PopupManager.I.ShowPanel<HeroInfoPreview>(new HeroInfoPreviewData { heroCfgId = id }));
    }

    /// <summary>The player's own hero as he is now; anybody else as he would join.</summary>
    static void ShowPerson(SceneObject card, CR8Hero row)
    {
        if (HeroGameData.I.FindSame(row) is { } own)
            UIHeroNewUtils.SetHeroItemData(card, own);
        else
            UIHeroNewUtils.SetHeroItemData(card, row.Id);
    }

    static void ShowLock(SceneObject item, bool isLocked, bool isOpening)
    {
        item.Child("LockImg").Active = isLocked || isOpening;
        item.Child("LockImg/Icon").Active = !isOpening;
        item.Child("LockImg/Lock").Active = isOpening;
    }

    void UpdatePage2AllCardsStatus()
    {
        if (Columns.IsBroad(pageRoot2)) UIDefendGateFettersAdd.Show(bonusSum);
        foreach (var bond in cfgList) ShowCard(cards[bond.Id], Defence.IsActive(bond), Defence.IsActivatable(bond));
    }

    static void ShowCard(SceneObject card, bool isActive, bool isReady)
    {
        var face = card.Child("RealItem");
        foreach (string picture in new[] { "", "Icon", "NameBg", "Frame" }) face.Child(picture).Get<Image>().Grey = !isActive;
        face.Get<Text>("NameBg/Text").Color = isActive ? Theme.Color("gold") : restingColor;
        face.Child("RedIco").Active = isReady;
    }

    /// <summary>The lock of a hero opens before the player's eyes, once.</summary>
    void CheckShowBottomHeroItemAnim()
    {
        if (CurrentBond is not { } bond) return;

        var opening = p2HeroItemsList.Take(bond.Bondage.Count).Index()
            .Where(hero => Defence.HasMet(bond, bond.Bondage[hero.Index]) && !GamePlayerPrefs.GetBoolByRole(SeenKey(bond, hero.Index)))
            .ToList();
        if (opening is []) return;

        herosMask.Active = false;
        foreach (var (place, item) in opening)
        {
            GamePlayerPrefs.SetByRole(SeenKey(bond, place), true);
            ShowLock(item, isLocked: true, isOpening: true);
            item.Get<Animator>("LockImg/Lock/UI_suo_xulie_01").Play("open");
        }

        page2Quence = Tween.Chain(
            Tween.Pause(UnlockSeconds).OnEnd(() =>
            {
                foreach (var (_, item) in opening)
                {
                    item.Child("LockImg").Active = false;
                    item.Child("ActiveEffect").Active = true;
                }
            }),
            Tween.Pause(1).OnEnd(UpdatePage2));
    }

    static string SeenKey(CHerobondage bond, int place) => $"Bond_{bond.Id}_{place}";

    /// <summary>It comes back with the next answer, whatever that says.</summary>
    void OnClickActiveBtn()
    {
        if (CurrentBond is not { } bond || !Defence.IsActivatable(bond)) return;

        herosMask.Active = false;
        MessageMgr.Send(new WallBondageActiveReq { bondageId = bond.Id });
    }

    void OnRefused(WallBondageActiveAck answer)
    {
        if (answer.err != ErrCode.ErrCodeSuccess) UpdatePage2();
    }

    [PopupEvent(TEventType.OnUIDefendGateActiveFetters)]
    void OnUIDefendGateActiveFetters(int bondId)
    {
        if (CurrentBond is not { } bond || bond.Id != bondId) return;

        StopPage2();
        touchMask.Active = true;
        var face = cards[bondId].Child("RealItem");
        ShowCard(cards[bondId], isActive: true, isReady: false);
        face.Get<Animation>().Play();
        face.Child("effect2").Active = cardEffect.Active = true;
        GameAudio.PlayAudioInQ5R8(SealSound);

        Text[] lines = bond.Buff2.Count == 2 ? [page2AttrTx1, page2AttrTx2] : [page2AttrTx1];
        page2Quence2 = Tween.Chain(
            Tween.Pause(CardSeconds).OnEnd(() => face.Transform.LocalEuler = Vector3.Zero),
            Tween.Pause(GlowSeconds).OnEnd(() =>
            {
                face.Child("effect2").Active = cardEffect.Active = false;
                foreach (var (index, _) in lines.Index()) Bottom.Child($"AttrEffect{index + 1}").Active = true;
                GameAudio.PlayAudioInQ5R8(LitSound);
            }),
            Tween.Run(Bottom, .2f, part => Grow(lines, 1 + .2f * part)),
            Tween.Run(Bottom, 1, part => Array.ForEach(lines, line => line.Color = Color.Lerp(restingColor, activeColor, part))),
            Tween.Run(Bottom, .2f, part => Grow(lines, 1.2f - .2f * part)).OnEnd(() =>
            {
                PlayBuffActiveTips();
                UpdatePage2AllCardsStatus();
                UpdatePage2();
            }));

        static void Grow(Text[] lines, float size) => Array.ForEach(lines, line => line.Transform.LocalScale = new(size));
    }
}
