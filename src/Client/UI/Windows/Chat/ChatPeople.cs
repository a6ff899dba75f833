namespace UI;

/// <summary>Players as cards, beside a page of the chat or instead of one.</summary>
public sealed class ChatPeople(SceneObject root) : UIWidgetBase(root)
{
    const int MaxCount = 36;

    [PopupField("Title")] Text title;
    [PopupField("List")] CardList list;
    [PopupField("Empty")] SceneObject emptyHint;

    readonly List<ChatPerson> shown = [];
    readonly List<PersonCard> cards = [];

    /// <summary>Title and room that the current cards were chosen for.</summary>
    string shownKey = "";

    public Action<UnifyPlayerInfo> Chosen { get; set; } = _ => { };

    public int CardsPerRow
    {
        set
        {
            var grid = list.item.Parent!;
            grid.Get<LayoutGroup>().Columns = value;
            grid.Get<InBroad>().Columns = value;
        }
    }

    /// <summary>Shows the players. New ones are added at the end, so that they don't move the other cards.</summary>
    /// <param name="isLoading">Whether more players may still arrive. If so, the message for an empty list isn't shown.</param>
    /// <param name="where">The players' room or page. If this or the title changes, the list is rebuilt.</param>
    public void Show(string titleKey, IEnumerable<ChatPerson> people, bool isLoading, string where = "")
    {
        bool isNew = !rootObj.Active || shownKey != titleKey + where;
        shownKey = titleKey + where;
        title.Value = LocalizationMgr.Get(titleKey);
        rootObj.Active = true;

        var visible = people.Where(CanBeShown).DistinctBy(person => person.Id).ToArray();
        emptyHint.Active = visible is [] && !isLoading;

        if (isNew) shown.Clear();
        int removedCount = shown.RemoveAll(person => !Array.Exists(visible, other => other.Id == person.Id));
        var newcomers = visible.ExceptBy(shown.Select(person => person.Id), person => person.Id).Take(MaxCount - shown.Count).ToArray();
        if (!isNew && removedCount == 0 && newcomers is []) return;

        shown.AddRange(newcomers);
        list.SetRows(shown.Count, Fill, resetPos: isNew);
    }

    public void Hide() => rootObj.Active = false;

    static bool CanBeShown(ChatPerson person) => person.Id > 0 && !LFriend.I.IsBlack(person.Id);

    void Fill(SceneObject row, int index)
    {
        if (index == cards.Count) cards.Add(new(row));
        cards[index].Show(shown[index], Chosen);
    }

    sealed class PersonCard(SceneObject root) : UIWidgetBase(root)
    {
        [PopupField("Head_q5")] PlayerIconWidget head;
        [PopupField("Name")] Text nameLabel;
        [PopupField("Desc")] Text note;

        readonly ShownPlayer player = new(root);

        public void Show(ChatPerson person, Action<UnifyPlayerInfo> chosen)
        {
            if (person.Stranger is { } stranger)
            {
                player.CancelRequest();
                head.InitData(stranger);
                nameLabel.Value = NameOf(stranger.playerName, stranger.uniNickName);
                note.Value = LocalizationMgr.Format("Player_infos_desc_06", stranger.serverID);
                rootObj.OnClick(() => FloatTips.FloatKey("Player_Info_Diff_Server"));
                return;
            }

            head.Empty();
            nameLabel.Value = "";
            note.Value = "";
            rootObj.OnClick(() => { });
            player.ShowLatest(person.Id, info =>
            {
                if (info.head == null) return;

                head.InitData(info.head);
                nameLabel.Value = NameOf(info.head.name, info.unionID == 0 ? "" : info.unionNickName);
                note.Value = LocalizationMgr.Format("UNION_power", UIStringUtils.ExchangeCostValue(info.powers.Sum(power => power.val)));
                rootObj.OnClick(() => chosen(info));
            });
        }

        static string NameOf(string name, string alliance) => UIHelper.PlainName(UIHelper.Tagged(alliance, name));
    }
}
