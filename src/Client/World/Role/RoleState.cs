using System.Reflection;

namespace Vela.Client;

/// <summary>Marks a class whose static fields belong to the role that plays.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class OfRoleAttribute : Attribute;

/// <summary>Marks a static field that belongs to the game, though the others of its class end with the role.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class OfGameAttribute : Attribute;

/// <summary>
/// What the client remembers of a role beyond its object, which is new in each scene. When the role leaves, all of it ends here, so that the
/// next one finds nothing: the static fields of panels and their parts, of entities, of <see cref="MessageHandler"/> and of classes marked
/// <see cref="OfRoleAttribute"/> are again as they were before the first login, and the views of its containers are new.
/// </summary>
public static class RoleState
{
    static Lazy<KeptFields> _first = new(Read);

    /// <summary>Nobody has played yet. A worker looks, as it takes longer than a frame; a role that comes before it is done waits for it.</summary>
    public static void Keep()
    {
        var first = _first = new(Read);
        Jobs.Run(() => first.Value);
    }

    static KeptFields Read()
    {
        var first = new KeptFields();
        foreach (var type in typeof(RoleState).Assembly.GetTypes())
            if (IsOfRole(type))
                try
                {
                    foreach (var field in KeptFields.Of(type))
                        if (!field.IsDefined(typeof(OfGameAttribute)))
                            first.Add(field);
                }
                catch (Exception e) // what one class can't tell keeps no role from leaving
                {
                    LogHelper.Exception(e);
                }
        return first;
    }

    static bool IsOfRole(Type type) =>
        type.IsSubclassOf(typeof(UIBase)) || typeof(CGameObject).IsAssignableFrom(type) || type == typeof(MessageHandler) || type.IsDefined(typeof(OfRoleAttribute), inherit: false);

    /// <summary>The role has left.</summary>
    public static void End()
    {
        _first.Value.PutBack();
        RoleDataView.ForgetAll();
        LoadArchive.ForgetTexts();
    }
}
