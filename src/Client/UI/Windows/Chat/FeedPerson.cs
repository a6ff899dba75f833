namespace UI;

/// <summary>A player on the feed: portrait, name, alliance, and the numbers of likes, followers and followed players.</summary>
public sealed class FeedPerson(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Head")] PlayerIconWidget head;
    [PopupField("Name")] Text nameLabel;
    [PopupField("AllianceName")] Text allianceLabel;
    [PopupField("Flag")] SceneObject flag;
    [PopupField("Counts/Likes/Num")] Text likes;
    [PopupField("Counts/Followers/Num")] Text followers;
    [PopupField("Counts/Following/Num")] Text following;

    /// <summary>Clears the view until the player's data arrives.</summary>
    public void Empty()
    {
        foreach (var label in new[] { nameLabel, allianceLabel, likes, followers, following })
            label.Value = "";
        flag.Active = false;
        head.Empty();
    }

    public void Show(UnifyPlayerInfo player)
    {
        head.InitData(player.head);
        nameLabel.Value = UIChatHelper.FormatPlayerNameInSocialByUnifyInfo(player);
        allianceLabel.Value = UIHelper.PlainName(player.unionName);
        flag.Active = player.unionID != 0;
        if (player.unionID != 0) UIHelper.SetAllianceFlag(flag, player.unionFlag);
    }

    public void Show(Profile profile)
    {
        likes.Value = $"{profile.likeCount}";
        following.Value = $"{profile.followingCount}";
        ShowFollowers(profile.followerCount);
    }

    public void ShowFollowers(int count) => followers.Value = $"{count}";
}
