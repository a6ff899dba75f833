namespace Skeln;

public sealed partial class AudioManager
{
    /// <summary>How many lines each hero has spoken to their end.</summary>
    readonly Dictionary<int, int> _heroVoiceRecord = [];

    (string Path, int Timer)? _heroVoicePlaying;

    /// <summary>Cuts whoever speaks and plays the hero's next line. The lines take turns; one that was cut comes again.</summary>
    public void PlayHeroVoice(int heroID)
    {
        StopHeroVoice();
        CAudioDizi[] lines = [.. CH<CR8Hero>.I(heroID)?.Voice.Where(id => id > 0).Select(CH<CAudioDizi>.I).OfType<CAudioDizi>() ?? []];
        if (lines.Length == 0) return;

        var line = lines[_heroVoiceRecord.GetValueOrDefault(heroID) % lines.Length];
        Play(AudioChannelType.UI, line.AudioPath, volume: line.Volume, playMode: AudioPlayMode.Preemptive);
        _heroVoicePlaying = (line.AudioPath, NTimer.CountDown(line.Time, () => OnHeroVoicePlayOver(heroID)));
    }

    public void StopHeroVoice()
    {
        if (_heroVoicePlaying is not var (path, timer)) return;

        NTimer.Destroy(timer);
        StopAndRelease(path);
        _heroVoicePlaying = null;
    }

    void OnHeroVoicePlayOver(int heroID)
    {
        _heroVoiceRecord[heroID] = _heroVoiceRecord.GetValueOrDefault(heroID) + 1;
        _heroVoicePlaying = null;
    }
}
