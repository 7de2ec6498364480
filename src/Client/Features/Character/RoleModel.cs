namespace Vela.Client;

/// <summary>What a role wears: numbers of resources, 0 for what its kind wears usually.</summary>
public sealed class RoleModel
{
    const string Stage = AssemblerControl.LEVELSTAGE, Place = "1";

    public int hair, clothModel, weapenModel, wing;

    /// <summary>Shows the player's own role as it looks in the world, but standing, also while it rides or flies there.</summary>
    public static void Show(UISceneBox box)
    {
        box.InitSceneBox(Stage);
        if (ObjectManager.mRole?.mFBX.Alive() is not { } figure)
            return;
        var copy = EngineObject.Copy(figure);
        box.AddModel(copy, Place);
        var animators = Instance.Get<DAnimatorControl>()!;
        var parts = new List<DAnimatorAgent>(); // the body, and wings
        copy.GetAll(parts, children: true, inactive: true);
        foreach (var part in parts)
        {
            animators.AlloceAgent(part.sceneObject);
            animators.PlayAgent(part.sceneObject, DAnimatorControl.CustomState.Idle, AnimDefine.AC_IDLE_NOR);
        }
    }

    /// <summary>Shows a role of this kind in what it wears. False when there is no such kind.</summary>
    public bool Show(UISceneBox box, int sex, int job)
    {
        if (RoleConfigData.GetTemplate(sex, job) is not { } role || AvatarData.GetTpl(role.Avatar) is not { } row)
            return false;
        static ushort Or(int own, ushort usual) => own != 0 ? (ushort)own : usual;
        Instance.Get<AssemblerControl>()!.LoadThirdRoleModel(AssemblerControl.LoadModelEnum.ThirdRole, Stage, 1, box, new()
        {
            boneId = row.Bone, faceId = row.Face, hairId = Or(hair, row.Hair), clothId = Or(clothModel, row.Body), wingId = Or(wing, row.Wing), weaponId = Or(weapenModel, row.Weapon),
        }, null, isChangeRot: true);
        return true;
    }
}
