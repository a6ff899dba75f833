namespace Guide;

public enum GuideAttachParam { None, SmallArrow, MidArrow, BigArrow }

// The visible and audible parts of the steps, and the progress report to the server.
public static partial class GuideHelper
{
    const int RowOfFirstMerge = 1005;

    /// <summary>Reports the player's progress in the first-time chapter. The local server ignores this.</summary>
    public static void SendBIMsg(int total, int curr)
    {
        if (total >= 1 && curr >= 1)
            MessageMgr.Send(new FTEDetailReq { stageName = $"{total}-{curr}", sec = -1 });
    }

    /// <summary>The row's arrows, hidden.</summary>
    public static List<SceneObject> GetAttachSceneObjects(CR8Guide row)
    {
        List<SceneObject> arrows = [.. row.ArrowType.Select(kind => GuideInstance.I.Arrow((GuideAttachParam)kind)).OfType<SceneObject>()];
        arrows.ForEach(arrow => arrow.Active = false);
        return arrows;
    }

    public static void SetArrowTransform(int id, SceneObject? arrow)
    {
        if (arrow == null) return;

        var place = arrow.Transform;
        switch (GuideInstance.I.KindOf(arrow))
        {
            case GuideAttachParam.SmallArrow when MapManager.I.MapInfo_.Alive?.soldierBornLand is { } lands:
                int first = id == RowOfFirstMerge ? 0 : 2;
                place.LocalEuler = default;
                place.Position = (lands[first].Transform.Position + lands[first + 1].Transform.Position) / 2;
                break;
            case GuideAttachParam.MidArrow:
                place.LocalEuler = default;
                place.LocalPosition = new(-.37f, -10.04f, 0);
                place.LocalScale = new(3.6f, 1.16f, 1.174f);
                break;
            case GuideAttachParam.BigArrow:
                place.LocalEuler = new(0, 0, 12);
                place.LocalPosition = new(0, .08f, -4.49f);
                place.LocalScale = new(1.11f, 11, 1.02f);
                break;
            default:
                arrow.Active = false;
                break;
        }
    }

    /// <summary>If this is a copy of a training button, moves its label and picture to the right.</summary>
    public static void SetClonedObjectOffset(SceneObject? copy)
    {
        if (copy == null || !copy.Name.Contains("TrainBtnTemplate")) return;

        copy.FindChild("Selected/Text")?.Transform.LocalPosition += new Vector3(56, 0, 0);
        copy.FindChild("Selected/Img")?.Transform.LocalPosition += new Vector3(42, 0, 0);
    }

    /// <summary>Shows a line of dialogue and continues when it has closed, or immediately if it can't be shown.</summary>
    internal static void Say(UIDialogData line, Action then)
    {
        // Don't wait for the request to complete: it never does if another panel covers the dialogue while it is loading.
        line.onShown = dialog =>
        {
            line.onShown = null; // It would be called again if the dialogue returns after a later one.
            ((UIDialog)dialog).UIHided += () =>
            {
                GameAudio.PlayAudioInQ5R8(AudioID.BattlePrepareTroopsThrow);
                RoutineMgr.DelayFrameCall(1, then);
            };
        };
        PopupManager.I.ShowPanel<UIDialog>(line, onComplete: _ =>
        {
            bool isOpen = PopupManager.I.Requests.Any(request => request.Data == line);
            if (!isOpen) then();
        });
    }

    /// <summary>Returns the playback id. If the step has no voice, nothing is played.</summary>
    internal static int PlayVoice(int audioRow) => CH<CAudioList>.I(audioRow) == null ? 0 : GameAudio.PlayAudioInQ5R8(audioRow);
}
