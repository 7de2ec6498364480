/*
 * Fills in the world's part of the frame driver: where the eye is, the moving and showing of
 * units, and the setup and teardown of assembler, animators and scene. The static material loader
 * set in InitAssembler is cleared again in UnInitAssembler.
 */
namespace Vela.Client;

public sealed partial class FrameDriver // the world's share of each frame
{
    partial void FindEye(ref bool isInWorld, ref Vector3 eye)
    {
        // Without a scene or a body for the role, both ref values stay as the caller set them.
        if (GameSceneManager.scene is null || ObjectManager.mRole?.mDynamicUnit is not { } body)
            return;
        (isInWorld, eye) = (true, body.position);
    }

    partial void ShowWorld(Vector3 eye, Vector3 forward)
    {
        GameSceneManager.scene?.UpdateView(eye, forward);
        // Moves just the roots of visible units, between their last two physics steps; the
        // position they reckon with stays untouched.
        GameSceneManager.scene?.ShowBetweenSteps();
    }

    partial void MoveUnits() => GameSceneManager.scene?.UpdateDynamicUnitsPos();

    partial void InitAssembler()
    {
        DestroyUtils.Init();
        CharacterCombineCustom.LoadMat = static (path, done) => AssetManager.LoadAsync(path, AssetManager.TYPERES.ETE_MAT, done);
        sceneObject.Add<CharacterCombineControl>().Init(SystemSetting.combineNumPerFrame);
    }

    partial void UpdateAssembler() => Instance.Get<AssemblerControl>()!.AssembleUpdate();

    partial void UnInitAnimators()
    {
        Instance.Get<DAnimatorControl>()!.Clear();
        Instance.Clean<DAnimatorControl>();
    }

    partial void UnInitAssembler()
    {
        Instance.Get<AssemblerControl>()!.Clear();
        Instance.Clean<AssemblerControl>();
        CharacterCombineCustom.LoadMat = null;
        DestroyUtils.Release();
    }

    partial void LeaveScene()
    {
        GameSceneManager.Release();
        ObjectManager.Release();
    }
}
