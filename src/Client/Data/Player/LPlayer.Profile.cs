namespace Logic;

// Name and appearance. Refused changes aren't stored, but some events are raised anyway, with the answer and its error code.
public sealed partial class LPlayer
{
    public int FreeChangeNameTimes { get; set; }
    public int AvatarCfgID { get; set; }
    public int FrameId { get; set; }
    public int FashionCfgID { get; set; }
    public int NationalFlag { get; set; }
    public string Biography { get; set; } = "";

    /// <summary>Row of the hero shown on the profile.</summary>
    public int PlayerInfoHeroModelId { get; set; }

    /// <summary>The address of an uploaded picture.</summary>
    public string CustomPlayerHead { get; set; } = "";

    public bool UseCustomHeadIcon { get; set; }
    public List<int> UnlockAvatars { get; private set; } = [];
    public List<int> UnLockFrames { get; set; } = [];

    public bool HaveCustomHeadIcon() => !string.IsNullOrEmpty(CustomPlayerHead);

    public void ChangeNameCheckReq(string name) => MessageMgr.Send(new ChangeNameCheckReq { name = name });
    public void ChangeNameReq(string name) => MessageMgr.Send(new ChangeNameReq { name = name });
    public void DoChangeBiographyReq(string str) => MessageMgr.Send(new ChangeBiographyReq { biography = str });
    public void UnLockAvatarListReq() => MessageMgr.Send(new UnLockAvatarListReq());
    public void UnLockFrameListReq() => MessageMgr.Send(new UnlockFrameListReq());
    public void ChangeAvatarReq(int id) => MessageMgr.SendOnce(new ChangeAvatarReq { avatarCfgID = id });
    public void ChangeFrameReq(int id) => MessageMgr.SendOnce(new ChangeFrameReq { frame = id });
    public void ChangeFashionReq(int id) => MessageMgr.SendOnce(new ChangeFashionReq { fashionCfgID = id });
    public void ChangeNationalFlag(int id) => MessageMgr.SendOnce(new ChangeNationalFlagReq { flag = id });
    public void ChangeHeroSkeletal(int modelId) => MessageMgr.SendOnce(new ChangeAvatarHeroReq { heroID = modelId });
    public void ChangeCustonHeadIcon(string url) => MessageMgr.Send(new ChangeCustomHeadReq { customHead = url });
    public void ReportCustonHeadIcon(long playerID) => MessageMgr.Send(new AccuseHeadReq { targetPlayer = playerID });
    public void DoLiveFeedProfile(long playerId) => MessageMgr.Send(new GetProfileReq { getPlayer = playerId });
    public void TargetHeadInfoReq(long id) => MessageMgr.Send(new GetPlayerHeadInfoReq { targetID = [id] });

    void SubscribeToProfile()
    {
        RegisterAnswer<ChangeNameAck>(TEventType.PlayerChangeName, answer => SetName(answer.name, answer.freeChangeNameTimes));
        RegisterAnswer<ChangeAvatarAck>(TEventType.PlayerChangeAvatar, answer => SetAvatar(answer.avatarCfgID));
        RegisterAnswer<ChangeFashionAck>(TEventType.PlayerChangeFashion, answer => FashionCfgID = answer.fashionCfgID);
        RegisterAnswer<UnLockAvatarListAck>(TEventType.PlayerUnlockAvatarList, answer => UnlockAvatars = answer.unlockAvatars);
        RegisterSuccess<ChangeFrameAck>(TEventType.PlayerChangeFrame, answer => FrameId = answer.frame);
        RegisterSuccess<ChangeAvatarHeroAck>(TEventType.PlayerChangeHeroSkeletal, answer => PlayerInfoHeroModelId = answer.heroID);
        RegisterSuccess<ChangeBiographyAck>(TEventType.PlayerChangeBiography, answer => Biography = answer.biography);
        RegisterSuccess<ChangeNationalFlagAck>(TEventType.PlayerChangeNationalFlag, answer => NationalFlag = answer.flag);
        RegisterSuccess<GetProfileAck>(TEventType.LiveFeedProfile);

        // The window shows the error below the name.
        this.Forward<ChangeNameCheckAck>(TEventType.PlayerCheckName, silentRefusal: true);
        MessageMgr.RegisterMsg<AccuseHeadAck>(this, OnAccuseHeadAck, silentRefusal: true);
        MessageMgr.RegisterMsg<UnlockFrameListAck>(this, OnUnlockFrameListAck);
        MessageMgr.RegisterMsg<AvatarFrameNtf>(this, OnUnlockFrameNtf);
        MessageMgr.RegisterMsg<ChangeCustomHeadAck>(this, OnChangeCustomHeadAck);
        MessageMgr.RegisterMsg<ChangeCustomHeadNtf>(this, OnChangeCustomHeadNtf);
    }

    /// <summary>Stores an answer if it was successful, and raises the event in any case.</summary>
    void RegisterAnswer<T>([Fires] TEventType type, Action<T> handler) where T : IResultMessage => MessageMgr.RegisterMsg<T>(this, answer =>
    {
        if (answer.Result == ErrCodeSuccess) handler(answer);
        EventMgr.FireEvent(type, answer);
    });

    /// <summary>Stores an answer and raises the event, but only if it was successful.</summary>
    void RegisterSuccess<T>([Fires] TEventType type, Action<T>? handler = null) where T : IResultMessage =>
        MessageMgr.RegisterMsg<T>(this, answer =>
        {
            if (answer.Result != ErrCodeSuccess) return;

            handler?.Invoke(answer);
            EventMgr.FireEvent(type, answer);
        });

    void SetProfile(PlayerInfo info)
    {
        var head = info.unifyInfo.head;
        SetName(head.name, info.freeChangeNameTimes);
        AvatarCfgID = head.avatarCfgID;
        FrameId = head.frame;
        PlayerInfoHeroModelId = head.heroID;
        CustomPlayerHead = head.customHead;
        UseCustomHeadIcon = head.useCustomHead;
        Biography = info.unifyInfo.biography;
        NationalFlag = info.unifyInfo.nationalFlag;
    }

    void SetName(string name, int freeChanges)
    {
        PlayerName = name;
        FreeChangeNameTimes = freeChanges;
        loginPlayerInfo?.unifyInfo?.head?.name = name;
    }

    /// <summary>Uses one of the game's own pictures instead of an uploaded one.</summary>
    void SetAvatar(int id)
    {
        AvatarCfgID = id;
        UseCustomHeadIcon = false;
    }

    void SetCustomAvatar(string address, bool inUse)
    {
        CustomPlayerHead = address;
        UseCustomHeadIcon = inUse;

        // Download the picture again, even if the address hasn't changed.
        HeadIconManage.I.ClearCacheHeadIcon(address);
        EventMgr.FireEvent(TEventType.PlayerChangeCustomHeadIcon);
    }

    void OnChangeCustomHeadAck(ChangeCustomHeadAck answer)
    {
        if (answer.errCode == ErrCodeSuccess) SetCustomAvatar(answer.customHead, inUse: true);
    }

    void OnChangeCustomHeadNtf(ChangeCustomHeadNtf notice)
    {
        if (notice.headInfo?.head is not { } head) return;

        AvatarCfgID = head.avatarCfgID;
        FrameId = head.frame;
        SetCustomAvatar(head.customHead, head.useCustomHead);
    }

    void OnUnlockFrameListAck(UnlockFrameListAck answer)
    {
        FrameId = answer.current;
        UnLockFrames = answer.unlocked;
        EventMgr.FireEvent(TEventType.PlayerUnlockFrameList);
    }

    void OnUnlockFrameNtf(AvatarFrameNtf notice)
    {
        if (!UnLockFrames.Contains(notice.frameID)) UnLockFrames.Add(notice.frameID);
        EventMgr.FireEvent(TEventType.PlayerAvatarFrameNtf);
    }

    static void OnAccuseHeadAck(AccuseHeadAck answer)
    {
        if (answer.err == ErrCodeSuccess) FloatTips.FloatKey("SOCIAL_report_cap_success");
    }
}
