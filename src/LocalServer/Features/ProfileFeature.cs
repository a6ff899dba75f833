using Game.Config;

namespace LocalServer;

/// <summary>
/// The player's own profile: name, pictures and biography. All avatars in the tables can be chosen freely. The client has no window for
/// choosing a frame.
/// </summary>
sealed class ProfileFeature(World world, TableSet tables, AssetFeature assets, PeopleFeature people, CardFeature cards, FileFeature files)
{
    /// <summary>How many players have to report a picture before it is removed.</summary>
    const int ReportsToRemove = 5;

    const int MaxBiographyLength = 300;

    /// <summary>The player has agreed to rate the game. Nothing has to be done here.</summary>
    public ChangeAppraiseAck NoteRating(Player player, ChangeAppraiseReq request) => new();

    public PlayerInfoAck Describe(Player player, PlayerInfoReq request) => new() { info = player.Describe() };

    public void OnDescribing(Player player, Describing describing)
    {
        describing.Info.freeChangeNameTimes = player.Biography.FreeRenames;
        describing.Info.unifyInfo.biography = player.Biography.Text;
        describing.Info.unifyInfo.nationalFlag = player.Head.nationalFlag;

        // The last stage can be won again, which doesn't count as progress.
        describing.Info.unifyInfo.adventureLevel = Math.Min(player.Progress.Stage, Neighbour.LastStage);
    }

    public ChangeNameCheckAck CheckNewName(Player player, ChangeNameCheckReq request) =>
        new() { name = request.name, errCode = CheckName(player, request.name.Trim()) };

    public ChangeNameAck Rename(Player player, ChangeNameReq request)
    {
        var err = TryRename(player, request.name.Trim());
        return new() { errCode = err, name = player.Head.name, freeChangeNameTimes = player.Biography.FreeRenames };
    }

    ErrCode TryRename(Player player, string name)
    {
        if (CheckName(player, name).Fails(out var err)) return err;

        var biography = player.Biography;
        if (biography.FreeRenames == 0)
        {
            var price = Amount.Diamonds(MetaConfig.Player_change_name_cost);
            if (assets.TryPay(player, price).Fails(out err)) return err;
        }

        player.Head.name = name;
        biography.FreeRenames = Math.Max(0, biography.FreeRenames - 1);
        player.Raise(new LooksChanged());
        return ErrCodeSuccess;
    }

    public UnLockAvatarListAck ListAvatars(Player player, UnLockAvatarListReq request) =>
        new() { unlockAvatars = [.. tables.All<CPlayerAvatar>().Select(row => row.Id)] };

    public UnlockFrameListAck ListFrames(Player player, UnlockFrameListReq request) =>
        new() { current = player.Head.frame, unlocked = [.. tables.All<CAvatarFrame>().Select(row => row.Id)] };

    public ChangeAvatarAck ChangeAvatar(Player player, ChangeAvatarReq request)
    {
        if (tables.Find<CPlayerAvatar>(request.avatarCfgID) == null) return ErrCodeAvatarNoUnLock;

        player.Head.useCustomHead = false;
        player.Head.avatarCfgID = request.avatarCfgID;
        player.Raise(new LooksChanged());
        return new() { avatarCfgID = request.avatarCfgID };
    }

    /// <summary>Sets a picture that was uploaded to this server.</summary>
    public ChangeCustomHeadAck ChangePicture(Player player, ChangeCustomHeadReq request)
    {
        var err = CheckPicture(player, request.customHead);
        if (err == ErrCodeSuccess)
        {
            player.Biography.PictureReports.Clear();
            player.Head.useCustomHead = true;
            player.Head.customHead = request.customHead;
            player.Raise(new LooksChanged());
        }

        return new() { errCode = err, customHead = player.Head.customHead };
    }

    ErrCode CheckPicture(Player player, string picture)
    {
        if (!cards.HasPermanentCard(player)) return ErrCodeConditionFailed;
        if (!files.IsStored(picture)) return ErrCodeWrongParam;
        return ErrCodeSuccess;
    }

    public AccuseHeadAck ReportPicture(Player player, AccuseHeadReq request)
    {
        if (world.TryFindPlayer(request.targetPlayer) is not { Head.useCustomHead: true } other || other == player)
            return ErrCodeNotUseCustomHead;

        var reports = other.Biography.PictureReports;
        bool isFirstOfPlayer = reports.Add(player.Id);
        if (!isFirstOfPlayer || reports.Count < ReportsToRemove) return new();

        other.Head.useCustomHead = false;
        other.Head.customHead = "";
        other.Send(new ChangeCustomHeadNtf { headInfo = new() { ID = other.Id, head = other.Head } });
        other.Raise(new LooksChanged());
        return new();
    }

    public ChangeFrameAck ChangeFrame(Player player, ChangeFrameReq request)
    {
        if (tables.Find<CAvatarFrame>(request.frame) == null) return ErrCodeAvatarNoUnLock;

        player.Head.frame = request.frame;
        player.Raise(new LooksChanged());
        return new() { frame = request.frame };
    }

    public ChangeNationalFlagAck ChangeFlag(Player player, ChangeNationalFlagReq request)
    {
        if (tables.Find<CNationFlag>(request.flag) == null) return ErrCodeWrongParam;

        player.Head.nationalFlag = request.flag;
        player.Raise(new LooksChanged());
        return new() { flag = request.flag };
    }

    public ChangeAvatarHeroAck ChangeFigure(Player player, ChangeAvatarHeroReq request)
    {
        if (!player.Heroes.All.Any(hero => hero.cfgId == request.heroID)) return ErrCodeHeroNotExist;

        player.Head.heroID = request.heroID;
        player.Raise(new LooksChanged());
        return new() { heroID = request.heroID };
    }

    /// <summary>The player's figure is a hero's row, which can change when the hero gains a star.</summary>
    public void OnHeroRisen(Player player, HeroRisen risen)
    {
        if (player.Head.heroID != risen.FormerRow || risen.Row == risen.FormerRow) return;

        player.Head.heroID = risen.Row;
        player.Send(new ChangeAvatarHeroAck { heroID = risen.Row });
    }

    public ChangeBiographyAck ChangeBiography(Player player, ChangeBiographyReq request)
    {
        if (request.biography.Length > MaxBiographyLength) return ErrCodeWrongParam;

        player.Biography.Text = request.biography;
        return new() { biography = request.biography };
    }

    /// <summary>The feed calls the same text an introduction. The client only changes it as the biography.</summary>
    public ChangePlayerIntroAck ChangeBiography(Player player, ChangePlayerIntroReq request) =>
        new() { errCode = ChangeBiography(player, new ChangeBiographyReq { biography = request.PlayerIntro }).errCode };

    ErrCode CheckName(Player player, string name) =>
        name != "" && name == player.Head.name ? ErrCodePlayerNameNoChange : people.CheckName(name, exceptId: player.Id);
}

/// <summary>The player has chosen a new name, picture, frame, flag or figure, or their picture was removed.</summary>
sealed record LooksChanged : PlayerEvent;

sealed class Biography
{
    public string Text { get; set; } = "";
    public int FreeRenames { get; set; } = 1;

    /// <summary>Players who have reported the player's own picture.</summary>
    public HashSet<long> PictureReports { get; } = [];
}

static class BiographySection
{
    extension(Player player)
    {
        public Biography Biography => player.Section<Biography>();
    }
}
