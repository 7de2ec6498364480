namespace Vela.Server;

public partial class Player // the lines of a scene
{
    const int ChooseBranch = 1;

    /// <summary>It goes on at the same place, among others.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_BRANCH_SCENE)]
    void OnChooseBranch(ValueList args)
    {
        var (scene, branch) = (Room!.Kind.ID, args.GetInt32(1, 0));
        var lines = World.Tables.Get<BranchSceneData>().GetTemplate(scene, allowNull: true)?.BranchNum ?? 1;
        if (args.GetInt32(0, 0) != ChooseBranch || IsDead || Room.Run is not null || branch == Room.Branch || branch < 1 || branch > lines)
            return;
        Enter(World.Room(scene, branch), Place, Object.GetOrient());
    }
}
