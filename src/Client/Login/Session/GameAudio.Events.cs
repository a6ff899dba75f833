namespace Render;

// Sounds that are triggered by events, from login to logout.
public static partial class GameAudio
{
    const string Listener = "GameAudio";

    public static void Initialize()
    {
        EventMgr.RegisterEvent(TEventType.AllianceSeekUnionHelpAck, () => PlayAudio(AudioID.RequestAllianceHelp), Listener);
        EventMgr.RegisterEvent(TEventType.TroopReturned, OnPlayerTroopReturned, Listener);
        EventMgr.RegisterEvent(TEventType.RallyCreated, (Rally rally) => PlayForOrganizer(rally, AudioID.LaunchRally), Listener);
        EventMgr.RegisterEvent(TEventType.RallyStart, (Rally rally) => PlayForOrganizer(rally, AudioID.RallyStart), Listener);
    }

    public static void UnInitialize() => EventMgr.UnregisterEvent(Listener);

    static void OnPlayerTroopReturned(long entityId)
    {
        if (LMapEntityManager.I.GetEntityInfo(entityId) is { IsPlayerSelfOwned: true })
            PlayAudio(AudioID.TroopsReturn);
    }

    static void PlayForOrganizer(Rally rally, int sound)
    {
        if (rally.IsOrganizer) PlayAudio(sound);
    }
}
