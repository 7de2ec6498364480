namespace Vela.Client;

/// <summary>A view of one of the role's containers. All classes of this kind listen for as long as there is a role.</summary>
/// <param name="viewId">The container's number.</param>
public abstract class RoleDataView(string viewId) : DataViewListener
{
    delegate RoleDataView? Find();

    static readonly Find[] Views =
    [
        .. typeof(RoleDataView).Assembly.GetTypes()
            .Where(static type => type is { IsAbstract: false } && type.IsSubclassOf(typeof(RoleDataView)))
            .Select(static type => typeof(Instance).GetMethod(nameof(Instance.Get))!.MakeGenericMethod(type).CreateDelegate<Find>()),
    ];

    /// <summary>The role has left: the next one gets views of its own.</summary>
    public static void ForgetAll() => Instance.Clean(static type => type.IsSubclassOf(typeof(RoleDataView)));

    public static IEnumerable<RoleDataView> All => Views.Select(static find => find()!);

    public void RegistViewCallback() => Instance.Get<ViewSystem>()!.RegistViewCallback(viewId, this);
    public void UnRegistViewCallback() => Instance.Get<ViewSystem>()!.UnRegistViewCallback(viewId, this);
}
