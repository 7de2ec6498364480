using static Vela.Client.AssemblerControl;

namespace Vela.Client;

/// <summary>Lies on the skeleton of a figure that is no entity, and knows what it sits on.</summary>
public sealed class AssemblerRoleInfo : Script
{
    readonly Dictionary<AssembleElement, SceneObject> modelPart = [];
    readonly Dictionary<AssembleElement, int> resPart = [];

    /// <summary>The mount that was asked for last.</summary>
    internal Ticket? mountComing;

    public ushort boneid { get; private set; }
    /// <summary>The outermost object: the mount, or the figure itself.</summary>
    public SceneObject? Root { get; private set; }
    public SceneObject? Model { get; private set; }

    /// <summary>That of a figure, also for its mount.</summary>
    public static AssemblerRoleInfo? Of(SceneObject? model) => model.Alive()?.GetInChildren<AssemblerRoleInfo>(inactive: true);

    public void AddModel(ushort boneId, SceneObject model, bool isRoot)
    {
        (boneid, Model) = (boneId, model);
        if (isRoot)
            Root = model;
    }

    public void AddPart(AssembleElement kind, SceneObject model, int resId, bool isRoot)
    {
        (modelPart[kind], resPart[kind]) = (model, resId);
        if (isRoot)
            Root = model;
    }

    public void RemovePart(AssembleElement kind, bool isRoot)
    {
        modelPart.Remove(kind);
        resPart.Remove(kind);
        if (isRoot)
            Root = Model;
    }

    public SceneObject? GetModelPart(AssembleElement kind) => modelPart.GetValueOrDefault(kind).Alive();
    public int GetResPart(AssembleElement kind) => resPart.GetValueOrDefault(kind);
}
