namespace Script.Logo;

// The loading screen's own message box, which works without the window framework and the text tables.
public sealed partial class LogoLoading
{
    Action? onCancel, onConfirm;

    SceneObject Message => field = field.Alive ?? SceneObject.Child("Message");

    /// <summary>Shows a message, replacing the current one if there is any. The close button cancels.</summary>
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

    /// <summary>Returns a task that completes when the player confirms. The other buttons quit the program.</summary>
    internal static Task ConfirmOrQuit(string title, string message, string confirmText)
    {
        var confirmed = new TaskCompletionSource();
        ShowMessage(title, message, BootText.Quit, confirmText, PlatformUtility.QuitGame, confirmed.SetResult);
        return confirmed.Task;
    }

    void BindMessageButtons()
    {
        Message.Child("Board/Cancel").OnClick(() => CloseMessage(onCancel));
        Message.Child("Board/Close").OnClick(() => CloseMessage(onCancel));
        Message.Child("Board/Confirm").OnClick(() => CloseMessage(onConfirm));
    }

    void CloseMessage(Action? action)
    {
        Message.Active = false;
        onCancel = null;
        onConfirm = null;
        action?.Invoke();
    }
}
