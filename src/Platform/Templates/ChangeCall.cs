using System.Reflection;

namespace Platform;

/// <summary>Calls the method named in a template, as in changed="Type.Method", when the toggle or slider on this object changes.</summary>
sealed class ChangeCall : Component
{
    [Cloned] Component? target;
    MethodInfo method = null!;

    /// <summary>Finds the method to call. It must take the new value or no parameter.</summary>
    public void Bind(Component target, string name, Type value)
    {
        var methods = target.GetType().GetMethods(BindingFlags.Instance | BindingFlags.Public)
            .Where(method => method.GetParameters() is [] || (method.GetParameters() is [var only] && only.ParameterType == value))
            .ToArray();
        method = methods.FirstOrDefault(method => method.Name == name) ?? throw new TemplateException(
            $"{target.GetType().Name} has no public method \"{name}\" that takes a {value.Name} or nothing",
            name, methods.Select(method => method.Name));
        this.target = target;
    }

    // Done here because OnCreate is only called when the control is first shown, but code may change it before that.
    internal override void CopyFrom(Component original, CloneMap map)
    {
        base.CopyFrom(original, map);
        method = ((ChangeCall)original).method;
        SceneObject.Find<Toggle>()?.TemplateHandler += on => Call(on);
        SceneObject.Find<Slider>()?.TemplateHandler += value => Call(value);
    }

    void Call(object value)
    {
        if (target != null)
            method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, method.GetParameters() is [] ? [] : [value], null);
    }
}
