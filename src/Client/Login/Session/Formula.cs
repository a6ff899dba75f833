namespace Logic;

/// <summary>Conversions that many features share. The server's positions are in thousandths of a world unit.</summary>
public static class Formula
{
    // In ticks.
    public const long oneSecond = TimeSpan.TicksPerSecond;
    public const long minute = 60 * oneSecond;
    public const long hour = 60 * minute;
    public const long day = 24 * hour;
    public const long week = 7 * day;
    public const long addSendTimeInterval = 3 * minute;

    /// <summary>Whether to show a line with the time between two messages. The timestamps are in ticks.</summary>
    public static bool IfAddSendTime(long messageTimeStamp, long prevMessageTimeStamp) =>
        messageTimeStamp - prevMessageTimeStamp > addSendTimeInterval;

    /// <summary>Formats the time of a message, including the date unless it is from today. The timestamp is in ticks, UTC.</summary>
    public static string CalculateSendTime(long messageTimeStamp, out bool isOfToday)
    {
        var time = new DateTime(messageTimeStamp, DateTimeKind.Utc).ToLocalTime();
        isOfToday = time >= DateTimeOffset.FromUnixTimeMilliseconds(GameTime.Time).ToLocalTime().Date;
        return time.ToString(isOfToday ? "t" : "MM/dd HH:mm");
    }

    /// <summary>Returns "" unless both the tag and the name are given.</summary>
    public static string GetUnionFullName(string? unionNickName, string? unionName) =>
        string.IsNullOrEmpty(unionNickName) || string.IsNullOrEmpty(unionName)
            ? ""
            : UIHelper.Tagged(unionNickName, unionName, "48C4FF");

    public static Coord WorldToServerPosition(Vector3 position) => new() { X = (int)(position.X * 1000), Z = (int)(position.Z * 1000) };
    public static Vector3 ServerToWorldPosition(Coord position) => new(I2F(position.X), 0, I2F(position.Z));

    /// <summary>Truncates a position to whole world units.</summary>
    public static (int X, int Y, int Z) WorldToSharePosition(Vector3 position) => ((int)position.X, (int)position.Y, (int)position.Z);

    /// <summary>Converts world units to thousandths and truncates the result.</summary>
    public static int F2I(float v) => (int)((v - v % .001f) * 1000);
    public static float I2F(int v) => v / 1000f;
}
