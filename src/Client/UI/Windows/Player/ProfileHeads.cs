namespace UI;

/// <summary>The game's portraits, starting with the one that the player last chose, followed by the player's own picture, if any.</summary>
sealed class ProfileHeads(SceneObject root) : ProfileChoices<ProfileHeads.Head>(root)
{
    /// <param name="Row">Null for the player's own picture.</param>
    public sealed record Head(CPlayerAvatar? Row);

    public bool IsChoiceLocked => Chosen?.Row is { } row && !IsUnlocked(row);

    static bool ShowsOwnPicture => PictureUpload.IsAvailable && Player.UseCustomHeadIcon && Player.HaveCustomHeadIcon();

    public override bool Send()
    {
        if (Chosen == null) return false;

        if (Chosen.Row is not { } row)
        {
            Player.ChangeCustonHeadIcon(Player.CustomPlayerHead);
            return true;
        }

        if (row.Id == Player.AvatarCfgID && !Player.UseCustomHeadIcon) return false;

        Player.ChangeAvatarReq(row.Id);
        return true;
    }

    protected override void OnLoad()
    {
        var rows = CH<CPlayerAvatar>.RawList().Where(row => row.DisplayKey > 0)
            .OrderByDescending(row => row.Id == Player.AvatarCfgID).ThenByDescending(IsUnlocked).ThenBy(row => row.DisplayOrder);
        foreach (var row in rows)
        {
            var cell = Add(new(row), isLocked: !IsUnlocked(row));
            cell.Get<Image>("Head_q5/Mask/Icon").Grey = !IsUnlocked(row);
            new PlayerIconWidget(cell.Child("Head_q5")).InitData(row.Id);
        }

        if (PictureUpload.IsAvailable && Player.HaveCustomHeadIcon())
            new PlayerIconWidget(Add(new(Row: null)).Child("Head_q5")).InitData(Player.CustomPlayerHead);
    }

    protected override bool IsCurrent(Head head) =>
        head.Row == null ? ShowsOwnPicture : head.Row.Id == Player.AvatarCfgID && !ShowsOwnPicture;

    protected override void ShowPreview(Head head) =>
        Window.Describe(head.Row?.Description ?? LocalizationMgr.Get("Player_Custom_Avatar_Description"));

    static bool IsUnlocked(CPlayerAvatar row) => Player.UnlockAvatars.Contains(row.Id);
}
