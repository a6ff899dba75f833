using System.Security.Cryptography;

namespace LocalServer;

/// <summary>
/// Summarises what a server knows about its world. Without some of its files, the server still runs, but with cities in the sea or without
/// photos, so nobody would notice if the packed game lacked one.
/// </summary>
public static class WorldSurvey
{
    /// <returns>Lines that are the same for the same world.</returns>
    public static IEnumerable<string> Of(ITableSource source)
    {
        var files = new NotingSource(source);
        var tables = new TableSet(files);
        var folder = Directory.CreateTempSubdirectory();
        try
        {
            var world = new World(new ServerOptions(folder.FullName, tables));
            foreach (var feature in FeatureSet.All) world.Features.Get(feature);
            foreach (var type in TableSchema.RowTypes.Values) tables.Of(type);
            foreach (string photo in NeighbourPostFeature.Photos)
                FileFeature.OpenPhoto(tables, photo)?.Dispose();

            var ground = world.Features.Get<GroundFeature>();
            Coord[] places = [.. from x in Steps from z in Steps select new Coord { X = x * 1000, Z = z * 1000 }];
            return
            [
                $"{places.Count(place => ground.IsFree(place, FreeGround.CityRadius))} of {places.Length} positions are free for a city",
                $"{places.Count(place => tables.IsWalkable(new(place.X, place.Z)))} of them are walkable",
                .. files.Noted.Select(file => $"{file.Key} {file.Value}"),
            ];
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    static IEnumerable<int> Steps
    {
        get
        {
            for (int step = FreeGround.FieldStart; step <= FreeGround.FieldEnd; step += 50) yield return step;
        }
    }

    /// <summary>Records a hash of each file that is requested, or that the file is missing.</summary>
    sealed class NotingSource(ITableSource source) : ITableSource
    {
        public SortedDictionary<string, string> Noted { get; } = new(StringComparer.Ordinal);

        public Stream? Open(string path)
        {
            using (var file = source.Open(path))
                Noted[path] = file == null ? "is missing" : Convert.ToHexStringLower(SHA256.HashData(file));
            return source.Open(path);
        }
    }
}
