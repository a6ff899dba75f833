namespace UI;

public sealed class UIChatPinMessagePopUpData : UIData
{
    public required string RoomId;
    public required WrapedMessage MessageToPin;
}

/// <summary>Asks whether to pin a message to the top of its room.</summary>
public sealed class UIChatPinMessagePopUp : UIBase
{
    public override string assetPath => "Chat/pinMessagePopUp";

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    public static void ShowPinMessagePopUp(string roomId, WrapedMessage messageToPin) =>
        WndMgr.Show<UIChatPinMessagePopUp>(new UIChatPinMessagePopUpData { RoomId = roomId, MessageToPin = messageToPin });

    protected override void OnLoad()
    {
        sceneObject.Child("animation/btnCancel").OnClick(CloseSelf);
        sceneObject.Child("animation/btnYes").OnClick(() =>
        {
            var request = (UIChatPinMessagePopUpData)InitData!;
            LChatPinMessage.PinMessage(request.RoomId, request.MessageToPin.rawMessage);
            CloseSelf();
        });
    }
}
