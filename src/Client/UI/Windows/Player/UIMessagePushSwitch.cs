using static Logic.LSetting;

namespace UI;

/// <summary>Selects the notifications that the player wants to receive. Changes are sent when the window closes.</summary>
[Popup("Player/UINotification")]
public sealed class UIMessagePushSwitch : HistoricPopup
{
    static readonly (string Row, NotifiSettingType Setting)[] rows =
    [
        ("Attacked", NotifiSettingType.BeingAttacked),
        ("Rally", NotifiSettingType.Rally),
        ("Gather", NotifiSettingType.GatherDone),
        ("Offline", NotifiSettingType.OfflineCoin),
        ("StaminaRecover", NotifiSettingType.StaminaRecover),
    ];

    UIPushData[] switches = [];

    public override bool PopBackEnabled => true;

    public override void Refresh()
    {
        foreach (var row in switches) row.Refresh();
    }

    protected override void OnLoad() =>
        switches = [.. rows.Select(row => new UIPushData(sceneObject.Child("Root/Content/" + row.Row), row.Setting))];

    protected internal override void OnDataUpdated(object? data) => Refresh();

    protected override void OnPreShown() => Refresh();

    protected override void OnHidden()
    {
        LSetting.I.MessagePushSwitch();
        LSetting.I.SaveNowSetting();
    }

    /// <summary>A row with its switch.</summary>
    public sealed class UIPushData(SceneObject root, NotifiSettingType setting) : UIWidgetBase(root)
    {
        [PopupField("Switch")] Toggle toggle;

        bool IsOn => LSetting.I.GetSettingValue(setting) > 0;

        public void Refresh() => toggle.On = IsOn;

        protected override void OnInit() => toggle.Changed += SaveSetting;

        void SaveSetting(bool on)
        {
            if (on == IsOn) return;

            LSetting.I.SetSetting(setting, on ? 1 : 0);
            LSetting.I.UpdateMessagePushFlag(setting);
            LSetting.I.SaveNowSetting();
        }
    }
}
