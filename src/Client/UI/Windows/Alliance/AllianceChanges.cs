using static Game.Config.AlliancePermissionEnum;

namespace UI;

/// <summary>The button that saves what was changed in the form of the own alliance, and only that.</summary>
sealed class AllianceChanges(SceneObject root) : WindowPart<UIAllianceSettings>(root)
{
    static readonly AlliancePermissionEnum[] rights =
        [UpdateNickname, UpdateName, UpdateDesc, UpdateJoinCond, UpdateFlag, UpdateLang, UpdateLevel];

    /// <summary>What is saved with each answer that is still to come. They come in this order.</summary>
    readonly Queue<Action> sent = [];
    bool isRefused;

    protected override void OnLoad() => rootObj.OnClick(
        Send, unless: () => rights.Any(right => LAllianceMgr.I.HavePermission(right)) ? null : "UNION_no_jurisdiction");

    protected override void OnShown() => sent.Clear();

    void Send()
    {
        if (!Window.Lines.CheckAllLegal()) return;

        var manager = LAllianceMgr.I;
        var saved = Window.Lines.Saved;
        var now = Window.Lines.Form.Copy();
        isRefused = false;
        SendIfNew(now.Tag, saved.Tag, manager.UpdateUnionNickNameReq, tag => saved.Tag = tag);
        SendIfNew(now.Name, saved.Name, manager.UpdateUnionNameReq, name => saved.Name = name);
        SendIfNew(now.Manifesto, saved.Manifesto, manager.UpdateUnionManifestoReq, words => saved.Manifesto = words);
        SendIfNew(now.PackedFlag, saved.PackedFlag, manager.UpdateUnionFlagReq, _ => saved.Flag = now.Flag);
        SendIfNew(now.Lang, saved.Lang, manager.UpdateUnionLangReq, language => saved.Lang = language);
        SendIfNew(now.NeedApply, saved.NeedApply, manager.UpdateUnionJoinConditionReq, needApply => saved.NeedApply = needApply);
        SendIfNew(now.LimitLevel, saved.LimitLevel, manager.UpdateUnionLevelReq, level => saved.LimitLevel = level);
    }

    void SendIfNew<T>(T wanted, T before, Action<T> send, Action<T> keep) where T : IEquatable<T>
    {
        if (wanted.Equals(before)) return;

        sent.Enqueue(() => keep(wanted));
        send(wanted);
    }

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
        if (sent.TryDequeue(out var keep) && isDone) keep();
        isRefused |= !isDone;

        // Who reads that a name is taken goes on with what he has typed.
        if (sent.Count == 0 && !isRefused) Window.Close();
    }

    /// <summary>What was under way stays without an answer.</summary>
    [PopupEvent(TEventType.ReconnectSuccess)]
    void OnReconnected() => sent.Clear();
}
