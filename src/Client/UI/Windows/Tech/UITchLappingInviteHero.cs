namespace UI;

/// <summary>Selects heroes for a task of a technology's refinement.</summary>
[Popup("TchLapping/UIEra_invite_hero", Level = UIWidgetType.WT_Layer)]
public sealed class UITchLappingInviteHero : HistoricPopupLayer
{
    const int HeroesPerRow = 4;

    UIEraInviteHeroWidget controls = null!;
    CR8TechLappingTask task = null!;
    HeroInvitation invitation = null!;

    /// <summary>The opening of the window in which heroes were last sent.</summary>
    Context? invitedIn;

    public override bool LFullScreen => true;

    public override bool PopBackEnabled => true;

    protected override object CreateContextData() =>
        new CreateData { TaskID = (int)Context!.mArgs[0], TaskServerID = (long)Context.mArgs[1] };

    protected override void OnLoad()
    {
        controls = getWidget<UIEraInviteHeroWidget>()!;
        foreach (var (place, cell) in controls.Item.Index())
        {
            cell.Child("HeroItemNew/Empty/None").OnClick(() => FloatTips.FloatKey("Tech_Lapping_23"));
            cell.Child("HeroItemNew/Item/Quality").OnClick(() => Toggle(invitation.Chosen[place]));
        }

        controls.btnClose.OnClick(Hide);
        controls.BtnOneKeyInvite.OnClick(FillAll, unless: GetFillRefusal);
        controls.BtnSure.OnClick(Invite, unless: () => invitation?.IsComplete == true ? null : "Tech_Lapping_23");
    }

    protected override void OnShown()
    {
        if (InitData is not CreateData data) return;

        task = CH<CR8TechLappingTask>.I(data.TaskID)!;
        invitation = new(task);
        Show(fromStart: true);
    }

    Reason? GetFillRefusal()
    {
        if (invitation?.CanFill == true) return null;
        return invitation?.IsComplete == false ? "Refine_no_hero" : "";
    }

    void FillAll()
    {
        invitation.Fill();
        Show();
    }

    static string TextOf(HeroCondition condition)
    {
        if (condition.Type == HeroCondition.Named)
            return LocalizationMgr.Format("Tech_Lapping_16", condition.Stars, LocalizationMgr.Get(CH<CR8Hero>.I(condition.Id)?.Name));

        // There are four texts for heroes who lead a specific kind of soldier.
        string key = condition.Id is >= 1 and <= 4 ? $"Tech_Lapping_{16 + condition.Id}" : "Tech_Lapping_21";
        return LocalizationMgr.Format(key, condition.Stars);
    }

    void Show(bool fromStart = false)
    {
        ShowConditions();
        ShowHeroes(fromStart);
    }

    void ShowConditions()
    {
        for (int place = 0; place < controls.Item.Length; place++)
        {
            var cell = controls.Item[place];
            var text = controls.Conditions[place];
            bool isUsed = place < invitation.Conditions.Count;
            text.Active = isUsed;
            cell.Active = isUsed;
            if (!isUsed) continue;

            var hero = invitation.Chosen[place];
            text.Get<Text>("des").Value = TextOf(invitation.Conditions[place]);
            text.Child("sp_gou").Active = hero != null;
            cell.Child("HeroItemNew/Item").Active = hero != null;
            cell.Child("HeroItemNew/Empty").Active = hero == null;
            if (hero != null) UIHeroNewUtils.SetHeroItemData(cell.Child("HeroItemNew"), hero.mHeroData);
        }
    }

    void ShowHeroes(bool fromStart)
    {
        var rows = invitation.Heroes.Chunk(HeroesPerRow).ToList();
        controls.Lock.Active = rows is [];
        controls.m_ListView.SetRows(rows, (row, heroes) =>
        {
            var grid = row.Get<UIGrid>();
            grid.Clear();
            foreach (var hero in heroes) grid.AddItem<UIHeroListTechTaskItem>().InitData(hero, Toggle);
        }, fromStart);
    }

    void Toggle(CHeroSlect? hero)
    {
        if (hero == null) return;

        invitation.Toggle(hero);
        Show();
    }

    void Invite()
    {
        invitedIn = Context;
        MessageMgr.Send(new QuestInviteReq
        {
            TechTp = task.IndexId,
            id = ((CreateData)InitData!).TaskServerID,
            heroId = [.. invitation.Chosen.Select(hero => hero!.mHeroData!.HeroId)],
        });
    }

    [PopupEvent(TEventType.TechInviteAck)]
    void OnInvited()
    {
        if (Context != invitedIn) return;

        Hide();
        FloatTips.FloatMsg(LocalizationMgr.Format("Tech_Lapping_24", LocalizationMgr.Get(task.Name)));
    }

    public sealed class CreateData : PopupData
    {
        public int TaskID;
        public long TaskServerID;
    }
}

/// <summary>A hero in the list.</summary>
public sealed class UIHeroListTechTaskItem : UIGridItem
{
    public SceneObject heroItemGa, heroMask, sp_gou;

    public void InitData(CHeroSlect hero, Action<CHeroSlect>? onClick)
    {
        UIHeroNewUtils.SetHeroItemData(heroItemGa, hero.mHeroData);
        heroMask.Active = hero.mIsSlect || hero.mIsGrey;
        sp_gou.Active = hero.mIsSlect;
        heroItemGa.OnClick(() =>
        {
            if (!hero.mIsGrey) onClick?.Invoke(hero);
        });
    }
}

public sealed class UIEraInviteHeroWidget : UIWidget
{
    public SceneObject BtnSure, BtnOneKeyInvite, btnClose, Lock;
    public SceneObject[] Item = [], Conditions = [];
    public SkelnLoopListView m_ListView;
}
