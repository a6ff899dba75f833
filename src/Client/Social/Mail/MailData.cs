namespace Logic;

/// <summary>A letter, as the windows see it. There is one for each id, and it follows what the service says.</summary>
public sealed class MailData(MailHead head, MailModules content, MailBoxType box)
{
    // Places in the list of postmarks.
    const int GatherPostmark = 7;
    const int ScoutPostmark = 8;

    public MailHead Head { get; private set; } = head;
    public MailModules content { get; private set; } = content;

    /// <summary>The box that holds it, which needn't be that of its template: sent letters and kept ones lie elsewhere.</summary>
    public MailBoxType Box { get; internal set; } = box;

    /// <summary>The box in which it lies when it isn't kept.</summary>
    public MailBoxType Home => Box switch
    {
        not MailBoxTypeCollect => Box,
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

    public bool HasGiftsWaiting => haveAttachment && !isGetAttachment;

    /// <summary>Whether it is known what the letter says. A brief page only names it.</summary>
    public bool HasContent => content.items is [_, ..];

    public bool IsFromPlayer => from.typ == MailAddrType.MailAddrPlayer;

    public CMail? Template => title.mailCfgID > 0 ? CH<CMail>.I(title.mailCfgID) : null;
    public int FolderType => Template?.FolderType ?? 0;
    public bool canDel => Template is not { Delete: <= 0 };
    public bool canReply => Template is { Reply: > 0 };
    public bool canShare => Template is { Share: > 0 };

    /// <summary>All that it brings, whether or not it was taken.</summary>
    public IEnumerable<TypIDVal> Rewards => content.items
        .Where(module => module.mailModuleCfgID == MailModuleKind.Rewards)
        .SelectMany(module => module.reward?.attachment ?? []);

    /// <summary>In the device's time zone.</summary>
    public string formatTime => UIHelper.GetLocalDateTime(Head.createdAt);

    /// <summary>
    /// The key of its postmark. Reports about gathering and scouting have their own, all others that of their box; both boxes of reports
    /// share one.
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

    /// <summary>The view that shows a module; null for one without a row.</summary>
    public string? ViewOf(MailModule module) => CH<CModule>.I(module.mailModuleCfgID)?.Display;

    /// <summary>What the service may change in a letter.</summary>
    (MailBoxType, bool, bool, bool, bool) State => (Box, isRead, isStar, isGetAttachment, Head.isShared);

    /// <summary>Follows what the service says now, and tells whether that is new.</summary>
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
        >= MailModuleKind.FirstOfScout and <= MailModuleKind.LastOfScout => ScoutPostmark,
        _ => 0,
    };
}
