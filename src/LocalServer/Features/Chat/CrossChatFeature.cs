using Game.Config;

namespace LocalServer;

/// <summary>A message to the other servers costs a bottle, and their number per day is limited.</summary>
sealed class CrossChatFeature(AssetFeature assets)
{
    const int BottleItem = 4000000;

    public CrossChatCountAck Count(Player player, CrossChatCountReq request) => new() { chatCount = player.BottlePost.Sent };

    public CrossChatAck Pay(Player player, CrossChatReq request)
    {
        var post = player.BottlePost;
        if (!player.IsOpen("CrossServeOpen")) return ErrCodeConditionFailed;

        // The player has paid, but the answer was lost or the message was refused. They can still send one.
        if (post.Paid > 0) return new() { chatCount = post.Sent };
        if (post.Sent >= MetaConfig.CrossChatFreeTimes)
            return new() { errCode = ErrCodeCrossChatCountLimit, chatCount = post.Sent };
        if (assets.TryPay(player, Amount.Item(BottleItem)) != ErrCodeSuccess)
            return new() { errCode = ErrCodeCrossChatItemNotEnough, chatCount = post.Sent };

        post.Sent++;
        post.Paid++;
        return new() { chatCount = post.Sent };
    }

    /// <summary>Uses up the payment for one message. Returns false if there is none.</summary>
    public static bool TryConsumePayment(Player player)
    {
        if (player.BottlePost.Paid == 0) return false;

        player.BottlePost.Paid--;
        return true;
    }
}

sealed class BottlePost
{
    public long Day { get; set; }

    /// <summary>Number of messages paid for on that day.</summary>
    public int Sent { get; set; }

    /// <summary>Number of messages that have been paid for but not sent yet.</summary>
    public int Paid { get; set; }

    /// <summary>Returns this object after resetting the count if a new day has begun.</summary>
    public BottlePost ForDay(long day)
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
        public BottlePost BottlePost => player.Section<BottlePost>().ForDay(player.Day);
    }
}
