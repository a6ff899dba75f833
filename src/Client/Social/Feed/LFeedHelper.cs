namespace Logic;

/// <summary>The pages of the feed are identified by channels, like the rooms of the chat.</summary>
public static class LFeedHelper
{
    public const string liveFeedMainChannel = liveFeedChannelPrefix + "MAIN";
    public const string liveFeedFollowChannel = liveFeedChannelPrefix + "FOLLOW";
    public const string liveFeedHotChannel = liveFeedChannelPrefix + "HOT";

    const string liveFeedChannelPrefix = "LIVEFEED_";

    public static bool IsPostChannel(string? channelID) => channelID?.Contains(liveFeedChannelPrefix, StringComparison.Ordinal) == true;

    public static PostListType ChannelToPostListType(string? channelID) => channelID switch
    {
        liveFeedMainChannel => PostListTypeMain,
        liveFeedFollowChannel => PostListTypeFollow,
        liveFeedHotChannel => PostListTypeHot,
        _ => PostListTypeErr,
    };
}
