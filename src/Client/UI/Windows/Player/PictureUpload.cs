namespace UI;

/// <summary>Uploads the player's own picture and sets it as their portrait.</summary>
sealed class PictureUpload(SceneObject root) : WindowPart<UIChangeAvatarAndFlag>(root)
{
    const float ProgressSeconds = .4f;

    [PopupField("Avatar/Viewport/Content/CustomIcon")] SceneObject uploadButton;
    [PopupField("upload")] SceneObject progressPanel;
    [PopupField("upload/FillRect")] Slider progress;

    public static bool IsAvailable => LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Player_Custom_Avatar);

    protected override void OnLoad()
    {
        uploadButton.Active = IsAvailable;
        uploadButton.OnClick(
            () => SDKFileServer.GetUserProfile(new(), OnUploaded, OnProgress),
            unless: () => MonthCardMgr.I.GetHavaCard(MonthCardEnum.Forever) ? null : "Gift_monthcard_avatar_tip_001");
    }

    /// <summary>Advances the progress bar to the uploaded amount, unless it is already further.</summary>
    void OnProgress(long uploaded, long length)
    {
        if (progressPanel == null) return;

        progressPanel.Active = true;
        float from = progress.Value;
        float to = Math.Clamp((float)uploaded / Math.Max(1, length), from, 1);
        Tween.KillAll(progress);
        Tween.Run(progress, ProgressSeconds, share => progress.Value = float.Lerp(from, to, share));
    }

    void OnUploaded(SDKFileProfileStatus status, string message, string data)
    {
        if (status == SDKFileProfileStatus.LOCAL_SUCCESS) return;

        progressPanel.Alive?.Active = false;
        progress.Alive?.Value = 0;
        if (status == SDKFileProfileStatus.UPLOAD_SUCCESS && SDKFileServer.AddressIn(JsonMembers.Of(data)) is { } address)
        {
            Window.CloseOnAnswer();
            LPlayer.I.ChangeCustonHeadIcon(address);
        }
        else if (status != SDKFileProfileStatus.CANCEL)
        {
            D.Error("GetUserProfile Error:{0}   status:{1}", message, status);
            FloatTips.FloatKey(status == SDKFileProfileStatus.ERROR ? "Picture_none" : "Picture_not_sent");
        }
    }
}
