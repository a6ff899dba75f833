namespace Logic;

/// <summary>The feed's pages go by channels, as rooms do in the chat.</summary>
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
