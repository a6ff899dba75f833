namespace Dizi.UI;

/// <summary>The tutorial's pointing hand. There is one for windows and one for the field.</summary>
public static class UITutorialHand
{
    const float LineSeconds = 2;

    static SceneObject? windowHand, fieldHand;
    static Tween? move;

    /// <summary>Places the hand on the centre of a control, as a sibling.</summary>
    public static SceneObject CreateOnUI(SceneObject targetUI, int sortingOrder)
    {
        var hand = CreateOnUI(targetUI.Parent!.Transform, Vector3.Zero);
        hand.Transform.Position = UIHelper.CenterOf(targetUI.Transform);
        hand.Get<Canvas>().SortingOrder = sortingOrder;
        return hand;
    }

    public static SceneObject CreateOnUI(Transform parent, Vector3 position)
    {
        var hand = Place(ref windowHand, "Tutorial/TutorHand", parent, position);
        hand.FindBelow<Animation>()!.Enabled = true;
        return hand;
    }

    public static SceneObject CreateOn3D(Transform parent, Vector3 position) =>
        Place(ref fieldHand, "Tutorial/TutorHand3D", parent, position);

    /// <summary>Plays a looping animation of a drag.</summary>
    public static SceneObject CreateOnLineMove(Transform parent, Vector3 from, Vector3 to, int sortingOrder)
    {
        var hand = CreateOnUI(parent, from);
        hand.FindBelow<Animation>()!.Enabled = false;
        hand.Get<Canvas>().SortingOrder = sortingOrder;
        move = Tween.MoveLocal(hand.Transform, to, LineSeconds).Repeat();
        return hand;
    }

    public static void Hide()
    {
        windowHand.Alive?.Active = false;
        fieldHand.Alive?.Active = false;
        move?.Kill();
    }

    static SceneObject Place(ref SceneObject? hand, string template, Transform parent, Vector3 position)
    {
        Hide();
        hand = hand.Alive ?? ResourceMgr.LoadSceneObject(ResourceDict.UIWndQ5Dizi(template))!;
        hand.SetParent(parent.SceneObject, keepPlace: false);
        hand.Transform.LocalPosition = position;
        hand.Active = true;
        return hand;
    }
}
