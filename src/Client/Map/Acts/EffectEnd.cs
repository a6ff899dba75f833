namespace Skeln.Act;

/// <summary>One end of an effect: at an actor, or at a place that the entry names.</summary>
/// <param name="Bone">A part of the actor's model; the whole model for "" and for a part that it doesn't have.</param>
/// <param name="Offset">Grows with the actor.</param>
sealed record EffectEnd(string ActorName, string Bone, Vector3 Place, Vector3 Offset)
{
    /// <summary>Where it is now. Null when the actor is missing.</summary>
    public Spot? Find()
    {
        if (ActorName == "") return new(null, null, Place + Offset);
        if (Act.ActorNamed(ActorName) is not { } actor) return null;

        var model = actor.Model!;
        var node = Bone == "" ? model : actor.FindInModel(Bone).Alive ?? model;
        return new(actor, node, node.Transform.Position + Offset * model.Transform.LocalScale);
    }

    /// <param name="Actor">Null for a place of the world, as the node is.</param>
    public readonly record struct Spot(Actor? Actor, SceneObject? Node, Vector3 Position);
}
