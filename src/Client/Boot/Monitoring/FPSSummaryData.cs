namespace Script.Logo;

/// <summary>Summary of the latest frame-rate and memory samples. Fields are sent in this order; memory is in decimal megabytes.</summary>
public sealed record FPSSummaryData(
    string game_quality, string scene, string duration, string unit_num, string cam_distance,
    string rest_ram_0, string used_ram_100, string used_ram_50,
    string fps_point_count, string fps_min, string fps_max,
    string fps_lower_extreme, string fps_5, string fps_q1, string fps_q2, string fps_q3, string fps_95, string fps_upper_extreme,
    string fps_std, string lower_outliers_count)
{
    public string[] Fields() =>
    [
        game_quality, scene, duration, unit_num, cam_distance, rest_ram_0, used_ram_100, used_ram_50, fps_point_count, fps_min, fps_max,
        fps_lower_extreme, fps_5, fps_q1, fps_q2, fps_q3, fps_95, fps_upper_extreme, fps_std, lower_outliers_count,
    ];
}

/// <summary>What the game was doing at the login or when the frame rate fell. Its fields are sent in this order.</summary>
public sealed record FPSDetailData(
    string fps, string game_quality, string scene, string unit_num, string cam_distance,
    string rest_ram_min, string used_ram_max, string used_ram_q2)
{
    public string[] Fields() => [fps, game_quality, scene, unit_num, cam_distance, rest_ram_min, used_ram_max, used_ram_q2];
}
