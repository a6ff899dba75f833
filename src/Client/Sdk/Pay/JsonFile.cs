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

    /// <summary>False for a disk that takes nothing more.</summary>
    /// <param name="step">By this name the log tells of it.</param>
    public static bool TryWrite<T>(string path, T content, string step)
    {
        try
        {
            SafeFile.Write(path, JsonSerializer.SerializeToUtf8Bytes(content));
            return true;
        }
        catch (Exception refusal) when (refusal is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{step} = {refusal.Message}");
            return false;
        }
    }
}
