namespace Script.Logo;

// The screen's own message box, which needs no window framework and no text table.
public sealed partial class LogoLoading
{
    Action? onCancel, onConfirm;

    SceneObject Message => field = field.Alive ?? SceneObject.Child("Message");

    /// <summary>Takes the place of a message that is still shown. The close button cancels.</summary>
    public static void ShowMessage(string title, string message, string cancelText, string confirmText, Action? onCancel, Action? onConfirm)
    {
        if (ins == null) return;

        ins.onCancel = onCancel;
        ins.onConfirm = onConfirm;

        var box = ins.Message;
        box.Get<Text>("Board/Title").Value = title;
        box.Get<Text>("Board/Text").Value = message;
        box.Get<Text>("Board/Cancel/Text").Value = cancelText;
        box.Get<Text>("Board/Confirm/Text").Value = confirmText;
        box.Active = true;
        ins.SceneObject.Active = true;
    }

    /// <summary>The task ends when the player confirms. The other button ends the program.</summary>
    internal static Task AskOrQuit(string title, string message, string confirmText)
    {
        var confirmed = new TaskCompletionSource();
        ShowMessage(title, message, BootText.Quit, confirmText, PlatformUtility.QuitGame, confirmed.SetResult);
        return confirmed.Task;
    }

    void WireMessage()
    {
        Message.Child("Board/Cancel").OnClick(() => Answer(onCancel));
        Message.Child("Board/Close").OnClick(() => Answer(onCancel));
        Message.Child("Board/Confirm").OnClick(() => Answer(onConfirm));
    }

    void Answer(Action? action)
    {
        Message.Active = false;
        onCancel = null;
        onConfirm = null;
        action?.Invoke();
    }
}
