using Game.Config;

namespace LocalServer;

/// <summary>A word to the other servers costs a bottle, and there is only so much post in a day.</summary>
sealed class CrossChatFeature(AssetFeature assets)
{
    const int Bottle = 4000000;

    public CrossChatCountAck Count(Player player, CrossChatCountReq request) => new() { chatCount = player.BottlePost.Sent };

    public CrossChatAck Pay(Player player, CrossChatReq request)
    {
        var post = player.BottlePost;
        if (!player.IsOpen("CrossServeOpen")) return ErrCodeConditionFailed;

        // The receipt was lost with a connection, or the line was refused: it can still go out.
        if (post.Paid > 0) return new() { chatCount = post.Sent };
        if (post.Sent >= MetaConfig.CrossChatFreeTimes)
            return new() { errCode = ErrCodeCrossChatCountLimit, chatCount = post.Sent };
        if (assets.TryPay(player, Amount.Item(Bottle)) != ErrCodeSuccess)
            return new() { errCode = ErrCodeCrossChatItemNotEnough, chatCount = post.Sent };

        post.Sent++;
        post.Paid++;
        return new() { chatCount = post.Sent };
    }

    /// <summary>Takes what was paid for one line. False for a line that nobody has paid for.</summary>
    public static bool TryUsePayment(Player player)
    {
        if (player.BottlePost.Paid == 0) return false;

        player.BottlePost.Paid--;
        return true;
    }
}

sealed class BottlePost
{
    public long Day { get; set; }

    /// <summary>How many lines have gone out on that day.</summary>
    public int Sent { get; set; }

    /// <summary>Lines that are paid for and haven't been said yet.</summary>
    public int Paid { get; set; }

    /// <summary>The record as it stands on that day: on a new one the count begins anew.</summary>
    public BottlePost At(long day)
    {
        if (Day != day)
        {
            Day = day;
            Sent = 0;
        }

        return this;
    }
}

static class BottlePostSection
{
    extension(Player player)
    {
        public BottlePost BottlePost => player.Section<BottlePost>().At(player.Day);
    }
}
