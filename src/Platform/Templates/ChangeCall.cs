using System.Reflection;

namespace Platform;

/// <summary>Calls the method that a template names, as in changed="Type.Method", when the toggle or slider beside it changes.</summary>
sealed class ChangeCall : Component
{
    [Cloned] Component? target;
    MethodInfo method = null!;

    /// <summary>Finds the method to call, which takes the new value or nothing.</summary>
    public void Aim(Component target, string name, Type value)
    {
        var methods = target.GetType().GetMethods(BindingFlags.Instance | BindingFlags.Public)
            .Where(method => method.GetParameters() is [] || (method.GetParameters() is [var only] && only.ParameterType == value))
            .ToArray();
        method = methods.FirstOrDefault(method => method.Name == name) ?? throw new TemplateException(
            $"{target.GetType().Name} has no public method \"{name}\" that takes a {value.Name} or nothing",
            name, methods.Select(method => method.Name));
        this.target = target;
    }

    // Wired here, not in OnCreate, which comes only when the control is first shown: code changes hidden ones, too.
    internal override void CopyFrom(Component original, CloneMap map)
    {
        base.CopyFrom(original, map);
        method = ((ChangeCall)original).method;
        SceneObject.Find<Toggle>()?.Wired += on => Call(on);
        SceneObject.Find<Slider>()?.Wired += value => Call(value);
    }

    void Call(object value)
    {
        if (target != null)
            method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, method.GetParameters() is [] ? [] : [value], null);
    }
}
