namespace Skeln;

public sealed partial class AudioManager
{
    /// <summary>Number of voice lines that each hero has finished.</summary>
    readonly Dictionary<int, int> heroVoiceRecord = [];

    (string Path, int Timer)? heroVoicePlaying;

    /// <summary>Stops the current voice line and plays the hero's next one. An interrupted line is repeated next time.</summary>
    public void PlayHeroVoice(int heroID)
    {
        StopHeroVoice();
        var lines = LinesOf(heroID);
        if (lines.Length == 0) return;

        var line = lines[heroVoiceRecord.GetValueOrDefault(heroID) % lines.Length];
        Play(AudioChannelType.UI, line.AudioPath, volume: line.Volume, playMode: AudioPlayMode.Preemptive);
        heroVoicePlaying = (line.AudioPath, NTimer.CountDown(line.Time, () => OnHeroVoicePlayOver(heroID)));
    }

    public void StopHeroVoice()
    {
        if (heroVoicePlaying is not var (path, timer)) return;

        NTimer.Destroy(timer);
        StopAndRelease(path);
        heroVoicePlaying = null;
    }

    static CAudioDizi[] LinesOf(int heroID)
    {
        if (CH<CR8Hero>.I(heroID) is not { } hero) return [];

        return [.. hero.Voice.Where(id => id > 0).Select(CH<CAudioDizi>.I).OfType<CAudioDizi>()];
    }

    void OnHeroVoicePlayOver(int heroID)
    {
        heroVoiceRecord[heroID] = heroVoiceRecord.GetValueOrDefault(heroID) + 1;
        heroVoicePlaying = null;
    }
}
