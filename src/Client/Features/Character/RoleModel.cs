using static Vela.Client.AssemblerControl;

namespace Vela.Client;

/// <summary>How somebody looks. What it wears are numbers of resources, 0 for what its kind wears usually.</summary>
public sealed class RoleModel
{
    public string name = "", modelId = "";
    public int gender, job, hair, clothModel, weapenModel, wing;

    internal AssembleRoleForCustom? Look => AssembleRoleForCustom.Of(gender, job, hair, clothModel, weapenModel, wing, falun: 0);

    /// <summary>Shows the player's own role as it looks in the world, but standing, also while it rides or flies there.</summary>
    /// <param name="shown">Gets the figure once it stands there.</param>
    public static void Show(UISceneBox box, Action<SceneObject>? shown = null) => Show(box, ObjectManager.mRole?.GetAssemblerInfo(), shown);

    /// <summary>Shows a role of this kind in what it wears. False when there is no such kind.</summary>
    public bool Show(UISceneBox box, int sex, int job) => Show(box, AssembleRoleForCustom.Of(sex, job, hair, clothModel, weapenModel, wing, falun: 0));

    static bool Show(UISceneBox box, AssembleRoleForCustom? look, Action<SceneObject>? shown = null)
    {
        if (look is null)
            return false;
        Instance.Get<AssemblerControl>()!.LoadThirdRoleModel(LoadModelEnum.ThirdRole, LEVELSTAGE, 1, box, look, shown, isChangeRot: true);
        return true;
    }
}
