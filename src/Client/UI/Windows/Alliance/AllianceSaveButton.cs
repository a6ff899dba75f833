using static Game.Config.AlliancePermissionEnum;

namespace UI;

/// <summary>Button that saves the changes made in the alliance's form. Unchanged values aren't sent.</summary>
sealed class AllianceSaveButton(SceneObject root) : WindowPart<UIAllianceSettings>(root)
{
    static readonly AlliancePermissionEnum[] rights =
        [UpdateNickname, UpdateName, UpdateDesc, UpdateJoinCond, UpdateFlag, UpdateLang, UpdateLevel];

    /// <summary>The window's context when the changes were last sent. Each opening has its own.</summary>
    Context? submitContext;

    protected override void OnLoad() => rootObj.OnClick(
        Send, unless: () => rights.Any(right => LAllianceMgr.I.HavePermission(right)) ? null : "UNION_no_jurisdiction");

    void Send()
    {
        if (!Window.Lines.CheckAllLegal()) return;

        var manager = LAllianceMgr.I;
        var saved = Window.Lines.Saved;
        var now = Window.Lines.Form;

        List<Action> requests = [];
        Compare(now.Tag, saved.Tag, manager.UpdateUnionNickNameReq);
        Compare(now.Name, saved.Name, manager.UpdateUnionNameReq);
        Compare(now.Manifesto, saved.Manifesto, manager.UpdateUnionManifestoReq);
        Compare(now.PackedFlag, saved.PackedFlag, manager.UpdateUnionFlagReq);
        Compare(now.Lang, saved.Lang, manager.UpdateUnionLangReq);
        Compare(now.NeedApply, saved.NeedApply, manager.UpdateUnionJoinConditionReq);
        Compare(now.LimitLevel, saved.LimitLevel, manager.UpdateUnionLevelReq);
        if (requests is [])
        {
            FloatTips.FloatKey("Feed_same_bio");
            return;
        }

        requests.ForEach(send => send());
        submitContext = Window.Context;

        void Compare<T>(T newValue, T before, Action<T> send) where T : IEquatable<T>
        {
            if (!newValue.Equals(before)) requests.Add(() => send(newValue));
        }
    }

    /// <summary>
    /// Closes the form at the first answer. If the form has been reopened since, it stays open and shows the saved values. Refusals have
    /// already been reported to the player.
    /// </summary>
    [PopupEvent(TEventType.AllianceNameChange)]
    [PopupEvent(TEventType.AllianceNicknameChange)]
    [PopupEvent(TEventType.AllianceManifestoChange)]
    [PopupEvent(TEventType.AllianceFlagChange)]
    [PopupEvent(TEventType.AllianceLangChange)]
    [PopupEvent(TEventType.AllianceLimitLevelChange)]
    [PopupEvent(TEventType.AllianceJoinConditionChange)]
    void OnSaved(bool isDone)
    {
        if (isDone) EventMgr.FireEvent(TEventType.AllianceSettingChange);
        if (Window.Context == submitContext)
            Window.Close();
        else if (isDone)
            Window.Lines.Fill();
    }
}
