namespace Logic;

/// <summary>A letter as displayed by the windows. It is updated with changes from the service.</summary>
public sealed class MailData(MailHead head, MailModules content, MailBoxType box)
{
    // Indices in the list of postmarks
    const int GatherPostmark = 7;
    const int ScoutPostmark = 8;

    public MailHead Head { get; private set; } = head;
    public MailModules content { get; private set; } = content;

    /// <summary>The mailbox that contains the letter, which isn't always that of its template.</summary>
    public MailBoxType Box { get; internal set; } = box;

    /// <summary>The mailbox that the letter belongs in when it isn't saved.</summary>
    public MailBoxType Home => Box switch
    {
        not MailBoxTypeCollect => Box,
        _ when from.typ == MailAddrType.MailAddrUnion => MailBoxTypeUnion,
        _ when IsFromPlayer && from.id == LPlayer.I.PlayerID => MailBoxTypeSent,
        _ => (MailBoxType)(CH<CMail>.I(title.mailCfgID)?.Box ?? 0),
    };

    public long mailID => Head.mailID;
    public MailAddr from => Head.from;
    public MailTitle title => Head.title;
    public bool haveAttachment => Head.haveAttachment;
    public bool isRead { get => Head.isRead; set => Head.isRead = value; }
    public bool isGetAttachment { get => Head.isGetAttachment; set => Head.isGetAttachment = value; }
    public bool isStar { get => Head.isStar; set => Head.isStar = value; }

    public bool HasUnclaimedGifts => haveAttachment && !isGetAttachment;

    /// <summary>Whether the content has been loaded. The service may send only the heads of letters.</summary>
    public bool HasContent => content.items is [_, ..];

    public bool IsFromPlayer => from.typ is MailAddrType.MailAddrPlayer or MailAddrType.MailAddrUnion;

    public CMail? Template => title.mailCfgID > 0 ? CH<CMail>.I(title.mailCfgID) : null;
    public int FolderType => Template?.FolderType ?? 0;
    public bool canDel => Template is not { Delete: <= 0 };
    public bool canReply => Template is { Reply: > 0 };
    public bool canShare => Template is { Share: > 0 };

    /// <summary>The rewards that the player can claim or has claimed.</summary>
    public IEnumerable<TypIDVal> Rewards => content.items
        .Where(module => module.mailModuleCfgID == MailModuleKind.Rewards)
        .SelectMany(module => module.reward?.attachment ?? []);

    /// <summary>In local time.</summary>
    public string formatTime => UIHelper.GetLocalDateTime(Head.createdAt);

    /// <summary>
    /// Display key of the postmark. Reports about gathering and scouting have their own; all other letters have that of their mailbox. The
    /// two mailboxes for reports share one.
    /// </summary>
    public int icon
    {
        get
        {
            int special = content.items.Select(module => PostmarkOf(module.mailModuleCfgID)).FirstOrDefault(postmark => postmark > 0);
            var box = Box == MailBoxTypeFoldReport ? MailBoxTypeReport : Box;
            return MetaConfig.Postmark_ID_Group[special > 0 ? special : (int)box];
        }
    }

    /// <summary>Returns the name of the view that displays a module; null if the module has no row.</summary>
    public string? ViewOf(MailModule module) => CH<CModule>.I(module.mailModuleCfgID)?.Display;

    /// <summary>The properties that the service can change.</summary>
    (MailBoxType, bool, bool, bool, bool) State => (Box, isRead, isStar, isGetAttachment, Head.isShared);

    /// <summary>Applies the service's current data. Returns whether this has changed the state or added the content.</summary>
    internal bool Take(MailData newer)
    {
        bool bringsContent = newer.HasContent && !HasContent;
        bool isNew = bringsContent || State != newer.State;
        Head = newer.Head;
        if (bringsContent) content = newer.content;
        Box = newer.Box;
        return isNew;
    }

    static int PostmarkOf(int module) => module switch
    {
        MailModuleKind.Gathered or MailModuleKind.AllianceGathered => GatherPostmark,
        >= MailModuleKind.FirstScoutModule and <= MailModuleKind.LastScoutModule => ScoutPostmark,
        _ => 0,
    };
}
