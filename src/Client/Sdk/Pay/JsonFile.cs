using System.Text.Json;

namespace Plorn;

static class JsonFile
{
    /// <summary>Empty when the file is missing, damaged or out of reach.</summary>
    public static T Read<T>(string path) where T : new()
    {
        try
        {
            if (!File.Exists(path)) return new();

            return JsonSerializer.Deserialize<T>(File.ReadAllBytes(path)) ?? new();
        }
        catch (Exception damage) when (damage is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path} can't be read: {damage.Message}");
            return new();
        }
    }
}
