namespace Skeln.Act;

/// <summary>One end of an effect, either at an actor or at a fixed position.</summary>
/// <param name="Bone">Part of the actor's model. The whole model is used if this is "" or the part doesn't exist.</param>
sealed record EffectAnchor(string ActorName, string Bone, Vector3 Place, Vector3 Offset)
{
    /// <summary>
    /// Returns the current position; null if the actor or its model is missing. An offset from an actor is multiplied by the model's scale.
    /// </summary>
    public Spot? Find()
    {
        if (ActorName == "") return new(null, null, Place + Offset);
        if (Act.FindActor(ActorName) is not { } actor) return null;

        var model = actor.Model!;
        var node = Bone == "" ? model : actor.FindInModel(Bone).Alive ?? model;
        return new(actor, node, node.Transform.Position + Offset * model.Transform.LocalScale);
    }

    /// <param name="Actor">Like the node, null for a fixed position.</param>
    public readonly record struct Spot(Actor? Actor, SceneObject? Node, Vector3 Position);
}
