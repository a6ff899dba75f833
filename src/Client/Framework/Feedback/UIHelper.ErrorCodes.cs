namespace Public;

public static partial class UIHelper
{
    /// <summary>Codes without a toast. For many of them, the sender of the request shows a message of its own.</summary>
    static readonly HashSet<ErrCode> silentCodes =
    [
        ErrCodeSuccess, ErrCodeServerData, ErrCodePlayerNameAlreadyExist, ErrCodePlayerNameLenLimit, ErrCodePlayerNameBadWord,
        ErrCodePlayerNameNoChange, ErrCodePlayerNameLenShort, ErrCodePlayerSpecialCharacters, ErrCodeNoCityCantShield,
        ErrCodeCityNotKickOut, ErrCodeCityNotFound, ErrCodeNoSearchResult, ErrCodeLineupRePowerAdvTime, ErrCodeLineupRePowerAdvCD,
        ErrCodeActvNotFound, ErrCodeValidateStageFail, ErrCodeUnionWarOccupyLimitLevel, ErrCodeKingWarOccupyLimitLevel,
        ErrCodeKingWarOccupyLimitPower, ErrCodeKingWarOccupyLimitNumber, ErrCodeCheckThroneInRange, ErrCodeMatchedUnionNotFound,
    ];

    /// <summary>
    /// Called for every message before its handlers. Shows a toast if a request was refused, unless the code is silent, the toast is
    /// suppressed, or no <see cref="UIBase"/> is open.
    /// </summary>
    public static void LocalizeAckErrorCodeAndShowItByFloatTips(Type messageType, IMessage message)
    {
        if (message is not IResultMessage { Result: var code } || silentCodes.Contains(code)) return;
        if (MessageMgr.IsRefusalSilent(messageType) || !WndMgr.HasUIShowed()) return;

        // In this case, the notice of the existing monster has its own toast, so this one is only shown if the code has a text.
        if (code != ErrCodeNpcAlreadyExist || LocalizationMgr.HasKey($"LC_{code}"))
            FloatTips.FloatErrcodeMsg(code);
    }
}
