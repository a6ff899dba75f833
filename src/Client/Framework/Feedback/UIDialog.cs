namespace UI;

public sealed class UIDialogData : PopupData
{
    /// <summary>Id of the speaker; 0 if there is none.</summary>
    public int DialogRoleID;

    /// <summary>Text keys.</summary>
    public string tittle = "", content = "";

    /// <summary>The voice recording, as an id in the audio table.</summary>
    public int audioID;

    public Vector3 posOffset;
    public int bgHeight = 400;
    public bool showHelpText = true;

    /// <summary>Whether the pointing hand appears after a delay and flies in from the middle of the screen.</summary>
    public bool showHelpAni;

    /// <summary>Whether the speaker faces the other way.</summary>
    public bool roleDir;
}

/// <summary>Tutorial text, with or without a speaker. A click anywhere closes it, unless the mask of the panels is disabled.</summary>
[Popup("Guide/UIDialog")]
public sealed class UIDialog : HistoricPopup
{
    const float HandDelay = 2.5f;
    const float HandFlight = 1;

    [PopupField("Root")] SceneObject root;
    [PopupField("Root")] Animation rootAnimation;
    [PopupField("Root/help")] SceneObject helpText;
    [PopupField("Root/BG")] Sheet speakersSheet;
    [PopupField("Root/norole")] Sheet plainSheet;
    [PopupField("Root/BG/Skeletal")] Transform roleGa;
    [PopupField("Root/help/hand")] Animator handAnimator;
    [PopupField("center")] Transform centerTr;
    [PopupField("Root/help/handTr")] Transform handTr;

    int dialogRoleID = -1;
    string audioAssetPath = "";
    Tween? handTimer;

    public override bool PopBackEnabled => true;

    protected internal override void OnEnter() => OnBack();

    protected override void OnShown()
    {
        var data = (UIDialogData)Data!;
        speakersSheet.SetData(data, isShown: data.DialogRoleID > 0);
        plainSheet.SetData(data, isShown: data.DialogRoleID == 0);
        Arrange(data);

        bool isNewSpeaker = data.DialogRoleID != dialogRoleID;
        dialogRoleID = data.DialogRoleID;
        if (isNewSpeaker) rootAnimation.Play();
        PlayVoice(CH<CAudioList>.I(data.audioID));
        PlaceHand(data.showHelpAni);
    }

    protected override void OnHidden()
    {
        handTimer?.Kill();
        AudioManager.Instance.Alive?.Stop(audioAssetPath);

        // Finish fading in. Otherwise, a quick click would leave the next line of the same speaker half transparent.
        rootAnimation.Clips[0].Time = rootAnimation.Clips[0].Length;
        rootAnimation.ApplyPose();
        rootAnimation.Stop();
    }

    void Arrange(UIDialogData data)
    {
        roleGa.LocalEuler = new(0, data.roleDir ? 180 : 0, 0);
        helpText.Active = data.showHelpText;
        root.Transform.LocalPosition = data.posOffset with { Y = data.posOffset.Y * CameraUtils.ScreenAdaptation() };
    }

    void PlayVoice(CAudioList? voice)
    {
        if (voice == null) return;

        audioAssetPath = voice.Asset;
        AudioManager.Instance.Alive?.Play((AudioChannelType)voice.Scene, voice.Asset, voice.Time, voice.VolScale,
            speed: 1, voice.Priority, (AudioPlayMode)voice.Typ, voice.Mode == 1);
    }

    void PlaceHand(bool fliesIn)
    {
        var hand = handAnimator.SceneObject;
        handTimer?.Kill();
        Tween.KillAll(hand.Transform);
        rectTransform.LayoutNow();

        handAnimator.Enabled = !fliesIn;
        hand.Active = !fliesIn;
        hand.Transform.Position = fliesIn ? centerTr.Position : handTr.Position;
        if (!fliesIn) return;

        handTimer = Tween.Run(hand, HandDelay, _ => { }).OnEnd(() =>
        {
            hand.Active = true;
            Tween.Move(hand.Transform, handTr.Position, HandFlight).OnEnd(() => handAnimator.Enabled = true);
        });
    }

    sealed class Sheet(SceneObject root) : UIWidgetBase(root)
    {
        [PopupField("Title/Text")] Text title;
        [PopupField("Desc")] Text content;

        public void SetData(UIDialogData data, bool isShown)
        {
            rootObj.Active = isShown;
            rootObj.RectTransform.Size = rootObj.RectTransform.Size with { Y = data.bgHeight };
            title.Value = LocalizationMgr.Get(data.tittle);
            content.Value = LocalizationMgr.Get(data.content);
        }
    }
}
