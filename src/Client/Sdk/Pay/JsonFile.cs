using System.Text.Json;

namespace Plorn;

static class JsonFile
{
    /// <summary>Returns an empty object if the file is missing, corrupt or inaccessible.</summary>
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

    /// <summary>Returns false if the file can't be written, for example because the disk is full.</summary>
    /// <param name="step">Name of the operation for the log.</param>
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
