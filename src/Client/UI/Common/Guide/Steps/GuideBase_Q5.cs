namespace Guide;

public enum GuideTypeEnum { ClickUIGuide = 1, SwipUIGuide, SwipFormationGuide, None = 999 }

/// <summary>
/// A step of <see cref="GuideMgr"/>'s chapter. Shows the mask, finger, arrows and text defined by its row, and hides them when it ends.
/// </summary>
public class GuideBase_Q5(CR8Guide row)
{
    protected readonly List<SceneObject> _attachList = GuideHelper.GetAttachSceneObjects(row);
    protected readonly Vector3 _fingerOffset = GuideHelper.ToPoint(row.FingerOffest);
    int audioPlayID;

    public CR8Guide Meta => row;
    public CR8Guide? NextMeta => CH<CR8Guide>.I(row.Next);

    /// <summary>Always false for rows of the chapter, which follow one another by id.</summary>
    public bool IsHaveNextGuide => NextMeta != null && row.TriggerType != (int)TriggerGuideEnum.FromStart;

    public List<string> ObjectPath => field ??= GuideHelper.GetMobileDeviceTemplatePath(row.SceneObjectName);
    public bool IsShowMask => row.Mask == 1;
    public bool IsShowFinger => row.Finger == 1;
    public bool IsForbiddenDrag => row.Action == 1;

    public virtual GuideTypeEnum GuideType => GuideTypeEnum.None;
    public virtual TriggerGuideEnum TriggerType => TriggerGuideEnum.None;

    protected static GuideInstance Overlay => GuideInstance.I;

    public virtual void StartGuide() => OnBeforeGuide();

    public virtual void EndGuide()
    {
        Dispose();
        OnClearGuide();
        GuideMgr.I.UpdateCurrGuideInfo();
    }

    /// <summary>Called when the player has performed the action that the step waits for.</summary>
    public virtual void UpdateGuide(object? obj) => EndGuide();

    public virtual bool ConditionOK(object? drop, object? pick) => true;

    /// <summary>Releases objects created by the step itself.</summary>
    public virtual void Dispose() { }

    /// <summary>Clears the overlay without continuing to the next step.</summary>
    public void StopGuide() => OnClearGuide();

    void OnBeforeGuide()
    {
        if (IsForbiddenDrag) MapManager.I.CanDragOnMap(false);
        Overlay.ShowMask(IsShowMask);
        Overlay.ShowFinger(IsShowFinger);
        _attachList.ForEach(arrow => arrow.Alive?.Active = true);

        // If there is a dialogue, it already has the text and the voice.
        if (row.DialogueTxt != "") return;

        Overlay.ShowText(row.Dialogue != "");
        if (row.Dialogue != "") Overlay.SetDialog(LocalizationMgr.Get(row.Dialogue));
        audioPlayID = GuideHelper.PlayVoice(row.Dubbing);
    }

    void OnClearGuide()
    {
        MapManager.I.CanDragOnMap(true);
        PopupManager.I.SetPanelMaskDisableing(false);
        PopupManager.I.ClosePopup<UIDialog>();
        if (!IsHaveNextGuide)
        {
            Overlay.ShowMask(false);
            Overlay.ShowFinger(false);
        }

        _attachList.ForEach(arrow => arrow.Alive?.Active = false);
        Overlay.HideGuideText();
        if (row.BIOpen != 0) GuideHelper.SendBIMsg(1, row.BIOpen + 1);
        if (audioPlayID > 0) GameAudio.StopAudio(audioPlayID);
    }
}
