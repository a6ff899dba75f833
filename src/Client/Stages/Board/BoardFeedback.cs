using Dizi.Game.Data;

namespace Dizi;

/// <summary>Small movements and sounds that respond to the player's actions.</summary>
public static class BoardFeedback
{
    const float Seconds = .25f;
    const float Squash = .6f;
    const float ShakePixels = 14;
    const int ShakeCount = 3;

    public static void ShowRefusal() => AudioMgr.Instance.PlaySound(GameAudioID.ui_toast_error);

    /// <param name="why">Already localized.</param>
    public static void ShowRefusal(string why)
    {
        ShowRefusal();
        FloatTips.FloatMsg(why);
    }

    /// <summary>Shakes the button and plays the refusal sound.</summary>
    public static void ShowRefusal(Transform button)
    {
        ShowRefusal();
        float shown = 0;
        Tween.Run(button, Seconds, time =>
        {
            float offset = MathF.Sin(time * ShakeCount * MathF.Tau) * ShakePixels * (1 - time);
            button.LocalPosition += new Vector3(offset - shown, 0, 0);
            shown = offset;
        }).Ease(Ease.Linear);
    }

    /// <summary>Scales the node to the given fraction of its size, and lets it bounce back to normal.</summary>
    public static void Pop(Transform node, float from) => Spring(node, new(from, from, 1));

    /// <summary>Makes the figures of a cell bounce.</summary>
    public static void Land(int posId)
    {
        if (FormationGameData.I.GetMatrixByPosId(posId)?.formationSceneObject.Alive is { } figures)
            Spring(figures.Transform, new(1, Squash, 1));
    }

    static void Spring(Transform node, Vector3 from)
    {
        Tween.KillAll(node);
        node.LocalScale = from;
        Tween.Scale(node, Vector3.One, Seconds).Ease(Ease.OutBack);
    }
}
