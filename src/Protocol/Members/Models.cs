/*
 * Resolves an optional model id through the CR8Model table.
 */
using Cfg.G;
using Cfg.H;

namespace cspb;

static class Models
{
    /// <summary>
    /// Null if the id is null or has no row.
    /// </summary>
    public static string? PathOf(int? modelId) => modelId is { } id ? CH<CR8Model>.I(id)?.Str : null;
}
