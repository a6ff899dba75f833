using static Logic.LSetting.NotifiSettingType;

namespace Logic;

// The settings that decide which notifications the server pushes, and which it therefore keeps.
public sealed partial class LSetting
{
    static readonly OrderedDictionary<EPushType, NotifiSettingType> pushSwitches = new()
    {
        [EPushType.ATTACKED_PERSONAL] = BeingAttacked,
        [EPushType.ATTACKED_UNION] = BeingAttacked,
        [EPushType.RALLY] = NotifiSettingType.Rally,
        [EPushType.GATHER_DONE] = GatherDone,
        [EPushType.OFFLINE_COIN] = OfflineCoin,
        [EPushType.STAMINA_RECOVER] = StaminaRecover,
    };

    /// <summary>A bit for each push type that was flipped since the server was told.</summary>
    int messagePushSwitchFlag;

    public static NotifiSettingType GetNotifiSettingTypeFromMsgPushType(EPushType type) => pushSwitches.GetValueOrDefault(type, All);

    public static EPushType GetMessagePushTypeFromNotifiSettingType(NotifiSettingType type) =>
        pushSwitches.Keys.FirstOrDefault(push => pushSwitches[push] == type, EPushType.ATTACKED_PERSONAL);

    /// <summary>Notes that the player has flipped that switch. Flipping it back takes the mark away.</summary>
    public void UpdateMessagePushFlag(NotifiSettingType type) =>
        messagePushSwitchFlag ^= 1 << (int)GetMessagePushTypeFromNotifiSettingType(type);

    /// <summary>Tells the server all switches, if any was flipped.</summary>
    public void MessagePushSwitch()
    {
        if (messagePushSwitchFlag == 0) return;

        messagePushSwitchFlag = 0;
        var state = new MessagePushState { pushSwitch = true };
        foreach (var (push, setting) in pushSwitches)
            state.funcSwitch[(int)push] = GetSettingValue(setting) == 1;
        MessageMgr.Send(new MessagePushSwitchReq { state = state });
    }

    void InitPushSwitches()
    {
        MessageMgr.RegisterMsg<MessagePushDetailAck>(this, MessagePushSwitchAck);
        MessageMgr.Send(new MessagePushDetailReq());
    }

    void MessagePushSwitchAck(MessagePushDetailAck answer)
    {
        // The game ended before the server was told of the last flips. They count, not its own state.
        if (messagePushSwitchFlag != 0)
        {
            MessagePushSwitch();
            SaveNowSetting();
            return;
        }

        foreach (var (push, on) in answer.state?.funcSwitch ?? [])
            SetSetting(GetNotifiSettingTypeFromMsgPushType((EPushType)push), on ? 1 : 0);
        PopupManager.I.Refill<UIMessagePushSwitch>();
    }
}
