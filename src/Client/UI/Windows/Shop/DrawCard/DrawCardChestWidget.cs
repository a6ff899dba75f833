namespace UI;

/// <summary>The chest of a draw, with the number of cards that are still in it.</summary>
public sealed class DrawCardChestWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("")] Animation anim;
    [PopupField("Chest")] Image closed;
    [PopupField("baoxiang_open")] Image open;
    [PopupField("baoxiang_open/ui_baoxiang_open")] SceneObject sparkles;
    [PopupField("ChestCard")] Animation badge;
    [PopupField("ChestCard/ChestNum")] Text rewardCount;

    /// <param name="boxType">1 wood, 2 silver, 4 to 6 the chests of the stages and the heroes, 7 to 9 and 11 those of events; else gold.</param>
    public void SetBoxInfo(int boxType)
    {
        string make = boxType switch { 1 => "wood", 2 => "silver", >= 4 and <= 6 => "royal", (>= 7 and <= 9) or 11 => "iron", _ => "gold" };
        UIHelper.SetImage(closed, $"item/chest_{make}", asyncMode: false);
        UIHelper.SetImage(open, $"item/chest_{make}_open", asyncMode: false);
    }

    /// <summary>The closed chest lands and rattles.</summary>
    public void Open()
    {
        (rootObj.Active, closed.SceneObject.Active, open.SceneObject.Active, badge.SceneObject.Active) = (true, true, false, false);
        Play("baoxiang01", AudioConst.SOUND_UI_CHEST_OPEN);
    }

    /// <summary>The open chest bounces for its next card.</summary>
    public void OpenAgain() => Play("baoxiang02", AudioConst.SOUND_UI_CHEST_OPEN1);

    /// <summary>The lid is up, and so many cards are left.</summary>
    public void SetRewardCount(int count)
    {
        (closed.SceneObject.Active, open.SceneObject.Active) = (false, true);
        sparkles.Active = badge.SceneObject.Active = count > 0;
        rewardCount.Value = $"{count}";
        if (count > 0) badge.Play("ui_baoxiang_jiaobiao");
    }

    void Play(string clip, int sound)
    {
        anim.Stop();
        anim.Play(clip);
        GameAudio.PlayAudioInQ5R8(sound);
    }
}
