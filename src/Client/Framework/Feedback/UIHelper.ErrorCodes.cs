namespace Public;

public static partial class UIHelper
{
    /// <summary>Codes that whoever asked explains in a way of its own.</summary>
    static readonly HashSet<ErrCode> silentCodes =
    [
        ErrCodeSuccess, ErrCodeServerData, ErrCodePlayerNameAlreadyExist, ErrCodePlayerNameLenLimit, ErrCodePlayerNameBadWord,
        ErrCodePlayerNameNoChange, ErrCodePlayerNameLenShort, ErrCodePlayerSpecialCharacters, ErrCodeNoCityCantShield,
        ErrCodeCityNotKickOut, ErrCodeCityNotFound, ErrCodeNoSearchResult, ErrCodeLineupRePowerAdvTime, ErrCodeLineupRePowerAdvCD,
        ErrCodeActvNotFound, ErrCodeValidateStageFail, ErrCodeUnionWarOccupyLimitLevel, ErrCodeKingWarOccupyLimitLevel,
        ErrCodeKingWarOccupyLimitPower, ErrCodeKingWarOccupyLimitNumber, ErrCodeCheckThroneInRange, ErrCodeMatchedUnionNotFound,
    ];

    /// <summary>Sees every message before its handlers, and turns a refusal into a toast, unless a listener wants it silent.</summary>
    public static void LocalizeAckErrorCodeAndShowItByFloatTips(Type messageType, IMessage message)
    {
        if (message is not IResultMessage { Result: var code } || silentCodes.Contains(code)) return;
        if (MessageMgr.IsRefusalSilent(messageType) || !WndMgr.HasUIShowed()) return;

        // The map leads to the monster that is there already, so this refusal may do without a text.
        if (code != ErrCodeNpcAlreadyExist || LocalizationMgr.HasKey($"LC_{code}"))
            FloatTips.FloatErrcodeMsg(code);
    }
}
