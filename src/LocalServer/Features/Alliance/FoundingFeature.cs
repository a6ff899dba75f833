using System.Text.RegularExpressions;
using Game.Config;
using static Game.Config.AllianceTexts;

namespace LocalServer;

/// <summary>Founding an alliance, and changing its settings: name, flag, texts and requirements for joining.</summary>
sealed partial class FoundingFeature(
    TableSet tables, AllianceBookFeature book, AllianceFeature alliances, MembershipFeature members, AssetFeature assets)
{
    /// <summary>The highest castle level that an alliance can require of new members.</summary>
    const int MaxCastleLevel = 9999;

    /// <summary>Row with the price of changing the name or tag.</summary>
    const int RenamingRow = 10131025;

    /// <summary>Types of text that a client can have checked.</summary>
    const int CheckTag = 1, CheckName = 2;

    /// <summary>In minutes after the founding: when the first neighbours arrive who want to join.</summary>
    static readonly int[] firstArrivals = [1, 7, 18, 33, 52];

    /// <summary>How many neighbours arrive after the first ones, one per hour.</summary>
    const int LaterArrivalCount = 19;

    public CheckUnionCreateStrAck Check(Player player, CheckUnionCreateStrReq request) => new()
    {
        typ = request.typ,
        checkRet = request.typ switch
        {
            CheckTag => ValidateTag(request.str),
            CheckName => ValidateName(request.str),
            _ => CheckText(request.str),
        },
    };

    public CreateUnionAck Found(Player player, CreateUnionReq request)
    {
        if (CheckFounding(player, request).Fails(out var err)) return err;
        if (assets.TryPay(player, [.. MetaConfig.create_union_cost_coin]).Fails(out err)) return err;

        var alliance = book.Found(request.nickName, request.name);
        alliance.Manifesto = request.manifesto;
        alliance.Flag = request.flag;
        alliance.Language = request.lang;
        alliance.IsOnRequest = request.needApply;
        alliance.CastleNeeded = ClampCastleLevel(request.limitLv);
        alliance.Newcomers = ArrivalsFor(player);
        members.Enter(alliance, player, Member.LeaderRank);
        return new();
    }

    public UpdateUnionNameAck Rename(Player player, UpdateUnionNameReq request)
    {
        var textErr = ValidateName(request.name, book.AllianceIdOf(player.Id));
        return Change(player, AlliancePermissionEnum.UpdateName, textErr, alliance => alliance.Name = request.name, RenamingPrice);
    }

    public UpdateUnionNickNameAck ChangeTag(Player player, UpdateUnionNickNameReq request)
    {
        var textErr = ValidateTag(request.name, book.AllianceIdOf(player.Id));
        return Change(player, AlliancePermissionEnum.UpdateNickname, textErr, alliance => alliance.Tag = request.name, RenamingPrice);
    }

    public UpdateUnionDescAck ChangeAnnouncement(Player player, UpdateUnionDescReq request) =>
        Change(player, AlliancePermissionEnum.UpdateDesc, CheckText(request.desc), alliance => alliance.Announcement = request.desc);

    public UpdateUnionManifestoAck ChangeManifesto(Player player, UpdateUnionManifestoReq request) =>
        Change(player, AlliancePermissionEnum.UpdateDesc, CheckText(request.manifesto), alliance => alliance.Manifesto = request.manifesto);

    public UpdateUnionFlagAck ChangeFlag(Player player, UpdateUnionFlagReq request) =>
        Change(player, AlliancePermissionEnum.UpdateFlag, ErrCodeSuccess, alliance => alliance.Flag = request.flag);

    public UpdateUnionLangAck ChangeLanguage(Player player, UpdateUnionLangReq request) =>
        Change(player, AlliancePermissionEnum.UpdateLang, CheckLanguage(request.lang), alliance => alliance.Language = request.lang);

    public UpdateUnionLimitLvAck ChangeRequiredCastle(Player player, UpdateUnionLimitLvReq request) =>
        Change(player, AlliancePermissionEnum.UpdateLevel, ErrCodeSuccess,
            alliance => alliance.CastleNeeded = ClampCastleLevel(request.level));

    public UpdateUnionJoinConditionAck ChangeJoinCondition(Player player, UpdateUnionJoinConditionReq request) =>
        Change(player, AlliancePermissionEnum.UpdateJoinCond, ErrCodeSuccess, alliance => alliance.IsOnRequest = request.needApply);

    IEnumerable<Amount> RenamingPrice => tables.Find<CConstConfig>(RenamingRow)?.Quintuple.Select(cost => (Amount)cost) ?? [];

    /// <summary>Checks permission, text and price, in this order, and then makes the change.</summary>
    ErrCode Change(Player player, AlliancePermissionEnum right, ErrCode textErr, Action<Alliance> change, IEnumerable<Amount>? price = null)
    {
        if (alliances.OpenFor(player, right, out var err) is not { } alliance) return err;
        if (textErr != ErrCodeSuccess) return textErr;
        if (assets.TryPay(player, price ?? []).Fails(out err)) return err;

        change(alliance);
        alliances.Notify(alliance);
        player.Raise(new AllianceChanged(alliance.Id));
        return ErrCodeSuccess;
    }

    /// <summary>Returns when neighbours will arrive at an alliance that is founded now, in milliseconds.</summary>
    static List<long> ArrivalsFor(Player player)
    {
        var first = firstArrivals.Select(minute => player.Now.AddMinutes(minute));
        var later = Enumerable.Range(2, LaterArrivalCount).Select(hour => player.Now.AddMinutes(hour * 60 - player.Random.Next(30)));
        return [.. first.Concat(later).Select(time => time.ToUnixTimeMilliseconds())];
    }

    ErrCode CheckFounding(Player player, CreateUnionReq request)
    {
        if (book.AllianceIdOf(player.Id) != 0) return ErrCodePlayerHasJoinedUnion;
        if (!player.HasUnlockedAlliances) return ErrCodeConditionFailed;

        ErrCode[] checks =
        [
            ValidateTag(request.nickName), ValidateName(request.name), CheckText(request.manifesto), CheckLanguage(request.lang),
        ];
        return checks.FirstOrDefault(err => err != ErrCodeSuccess);
    }

    /// <summary>Whether the name consists only of word characters, such as letters and digits of any script, and no underscores.</summary>
    internal static bool IsAlphanumeric(string name) => !NonAlphanumeric().IsMatch(name);

    ErrCode ValidateTag(string tag, long exceptId = 0)
    {
        if (tag.Length is < MinTagLength or > MaxTagLength || !tag.All(char.IsAsciiLetterOrDigit)) return ErrCodeUnionNickNameLenError;

        return Others(exceptId).Any(other => other.Tag.Equals(tag, StringComparison.OrdinalIgnoreCase))
            ? ErrCodeUnionNickNameAlreadyExist
            : ErrCodeSuccess;
    }

    ErrCode ValidateName(string name, long exceptId = 0)
    {
        if (name.Length is < MinNameLength or > MaxNameLength) return ErrCodeUnionNameLenError;
        if (!IsAlphanumeric(name)) return ErrCodeNameContainInvalidChar;
        return Others(exceptId).Any(other => other.Name.Equals(name, StringComparison.OrdinalIgnoreCase))
            ? ErrCodeUnionNameAlreadyExist
            : ErrCodeSuccess;
    }

    static ErrCode CheckText(string text) => text.Length > MaxTextLength ? ErrCodeUnionDescOverMaxLen : ErrCodeSuccess;

    ErrCode CheckLanguage(int language) =>
        tables.All<CNationFlag>().Any(row => row.IsLanguage && row.IndexID == language) ? ErrCodeSuccess : ErrCodeWrongParam;

    IEnumerable<AllianceCard> Others(long exceptId) => book.Ids.Where(id => id != exceptId).Select(book.CardOf).OfType<AllianceCard>();

    static int ClampCastleLevel(int level) => Math.Clamp(level, 0, MaxCastleLevel);

    [GeneratedRegex(@"[\W_]")]
    private static partial Regex NonAlphanumeric();
}

/// <summary>The player has changed the name, the flag or another setting of their alliance.</summary>
sealed record AllianceChanged(long AllianceId) : PlayerEvent;
