using static Logic.LSetting.NotifiSettingType;

namespace Logic;

// The switches for the individual notifications. The server stores them too.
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

    /// <summary>Has a bit for each switch, which is set if the player has changed it since the last report to the server.</summary>
    int messagePushSwitchFlag;

    public static NotifiSettingType GetNotifiSettingTypeFromMsgPushType(EPushType type) => pushSwitches.GetValueOrDefault(type, All);

    public static EPushType GetMessagePushTypeFromNotifiSettingType(NotifiSettingType type) =>
        pushSwitches.Keys.FirstOrDefault(push => pushSwitches[push] == type, EPushType.ATTACKED_PERSONAL);

    /// <summary>Marks the switch as changed by the player. Changing it back removes the mark.</summary>
    public void UpdateMessagePushFlag(NotifiSettingType type) =>
        messagePushSwitchFlag ^= 1 << (int)GetMessagePushTypeFromNotifiSettingType(type);

    /// <summary>Sends all switches to the server if any of them has changed.</summary>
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
        // The player's last changes haven't been sent yet, so they take precedence over the server's state.
        if (messagePushSwitchFlag != 0)
        {
            MessagePushSwitch();
            SaveNowSetting();
            return;
        }

        foreach (var (push, on) in answer.state?.funcSwitch ?? [])
            SetSetting(GetNotifiSettingTypeFromMsgPushType((EPushType)push), on ? 1 : 0);
        PopupManager.I.UpdateData<UIMessagePushSwitch>();
    }
}
