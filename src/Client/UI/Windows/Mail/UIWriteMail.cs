namespace UI;

public sealed class UIWriteMailData : PopupData
{
    public List<UIWriteMail.Receiver>? Receivers;

    /// <summary>Initial title. For a reply, this is the original letter's title.</summary>
    public string Title = "";
}

/// <summary>Writes a letter to one or more players, who are set by the caller, typed, or selected from lists.</summary>
[Beside(typeof(UIMail), typeof(UIChat), typeof(UIArenaMain), typeof(UIOtherPlayerData))]
[Popup("Mail/ui1305Mail")]
public sealed class UIWriteMail : LetterForm
{
    public enum ReceiverType
    {
        Player,

        /// <summary>All players who meet a condition. The receiver's id is the condition's id.</summary>
        Horde,
    }

    public sealed class Receiver
    {
        public long id;

        /// <summary>Empty while only the id is known.</summary>
        public string name = "";

        public string unionNickName = "";
        public ReceiverType type;
    }

    /// <summary>State of the search for the player whose name was typed.</summary>
    enum Search { None, Running, Failed }

    List<Receiver> receivers = [];
    string typedName = "";
    Search search;
    bool sendWhenFound;

    [PopupField(Main + "sp_name_di/lab_name")] SkelninputField nameField;
    [PopupField(Sheet)] ReceiverChips chips;

    public static void WriteTo(UnifyPlayerInfo player) => WriteTo(new Receiver { id = player.ID, name = player.head.name });

    /// <summary>Opens the window for a letter to a player. If their name isn't given, it is looked up.</summary>
    public static void WriteTo(Receiver receiver, string title = "") =>
        PopupManager.I.ShowPanel<UIWriteMail>(new UIWriteMailData { Receivers = [receiver], Title = title });

    protected override string? Missing =>
        search == Search.Failed ? "Mail_Cant_Find_Player"
        : search == Search.None && receivers is [] ? "MAIL_need_receiver"
        : base.Missing;

    protected override string Purpose => InitData is UIWriteMailData letter
        ? $"{string.Join(',', letter.Receivers?.Select(receiver => receiver.id) ?? [])} {letter.Title}"
        : "";

    protected override void OnLoad()
    {
        base.OnLoad();
        nameField.Ended = LookUp;
        sceneObject.Child(Main + "BtnAdd").OnClick(() => SendMailFilter.ShowAllFilter(OnChosen));
    }

    protected override void OnShown()
    {
        receivers = [.. (InitData as UIWriteMailData)?.Receivers ?? []];
        ClearTypedName();
        sendWhenFound = false;
        ShowReceivers();
        RequestNames();
        base.OnShown();
        if (titleField.Value == "") titleField.Value = (InitData as UIWriteMailData)?.Title ?? "";

        // For a reply, the receiver and the title are already filled in, so start with the text.
        var first = receivers is [] ? nameField : titleField.Value == "" ? titleField : textField;
        first.Focus();
    }

    /// <summary>Sends the letter. If the typed name is still being looked up, sends it once the player has been found.</summary>
    protected override void Send()
    {
        sendWhenFound = search == Search.Running;
        if (!sendWhenFound) base.Send();
    }

    protected override async Task<bool> SendLetter(string title, string text)
    {
        long[] players = [.. IdsOf(ReceiverType.Player).Distinct()];
        int[] conditions = [.. IdsOf(ReceiverType.Horde).Select(id => (int)id)];
        if (players is [_, ..] && !await LMail.I.SendMailReq(players, title, text)) return false;

        if (conditions is [_, ..]) LMail.SendMailHordeFilterReq(conditions, title, text);
        return true;
    }

    IEnumerable<long> IdsOf(ReceiverType type) => receivers.Where(receiver => receiver.type == type).Select(receiver => receiver.id);

    /// <summary>Looks up the player whose name was typed. They replace all other receivers.</summary>
    void LookUp(string name)
    {
        name = name.Trim();
        if (name == typedName) return;

        typedName = name;
        sendWhenFound = false;
        receivers.Clear();
        search = name == "" ? Search.None : Search.Running;
        if (search == Search.Running) LMail.I.QueryPlayerReq(name);
    }

    /// <summary>Repeats a search that was lost with the connection.</summary>
    [PopupEvent(TEventType.ReconnectSuccess)]
    void RetryLookUp()
    {
        if (search == Search.Running) LMail.I.QueryPlayerReq(typedName);
    }

    [PopupEvent(TEventType.MailQueryPlayerName)]
    void OnFound(string name, UnifyPlayerInfo? player)
    {
        if (name != typedName) return;

        if (player == null)
        {
            search = Search.Failed;
            receivers = [];
            FloatTips.FloatKey("Mail_Cant_Find_Player");
            return;
        }

        search = Search.None;
        receivers = [new() { id = player.ID, name = player.head.name }];
        if (sendWhenFound && Missing == null) Send();
    }

    /// <summary>Called when the player has confirmed the selection in the lists, which may be empty.</summary>
    void OnChosen(List<Receiver> chosen)
    {
        receivers = chosen;
        ClearTypedName();
        ShowReceivers();
    }

    void ClearTypedName()
    {
        typedName = "";
        nameField.Value = "";
        search = Search.None;
    }

    void ShowReceivers() =>
        chips.Show(receivers.FindAll(receiver => receiver.name != ""), receiver => UIHelper.PlainName(receiver.name), Remove);

    void Remove(Receiver receiver)
    {
        receivers.Remove(receiver);
        ShowReceivers();
    }

    void RequestNames()
    {
        foreach (var receiver in receivers.Where(receiver => receiver.name == ""))
        {
            LUnifyPlayerInfoCache.I.RequestUnifyPlayerInfo(receiver.id, info =>
            {
                receiver.name = info?.head.name ?? "";
                if (IsShow) ShowReceivers();
            });
        }
    }
}
