namespace Logic;

/// <summary>Destinations of the analytics.</summary>
public static class SDKConfig
{
    public const string KinesisEventTableName = "user_click";
    public const string KinesisEventFTETableName = "user_fte";
    public const string KinesisEventEventTableName = "user_event";
    public const string KinesisEventFPSSummary = "client_fps_summary";
    public const string KinesisEventFPSDetail = "client_fps_detail";

    /// <summary>Enables the test streams and the debug modes of the services.</summary>
    public static bool IsDebug { get; set; }

    public static class KinesisData
    {
        /// <summary>Code of the game, which is the first field of every record.</summary>
        public const string game_cd = "1061";
        public const string kinesisRegion = "us-west-2";

        public static string kinesisPoolId => BuildSettings.Get("analytics_identity_pool");

        public static string StreamOf(string table) => (IsDebug ? "bi_client_test_" : "bi_client_") + table;
        public static string EventNameOf(string table) => "Kinesis_" + table;
    }

    public static class AdjustTraceEvent
    {
        public const string DNU = "plvoma";
        public const string Login = "plvoma";
        public const string Purchase = "kbd7ue";
    }
}
