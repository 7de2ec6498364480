/*
 * Shows the figure of the chosen partner: ShowFigure removes the former one and asks the server by
 * name, and OnLook draws the answer only if it still fits that name.
 */
using Vela.Client.Core;

namespace Vela.Client;

public partial class FriendPanel // the one whom the player writes with, as he looks
{
    ThirdRoleBaseInfo _look = new();
    string _figureOf = "";

    void ShowFigure(string name)
    {
        // The same name again sends no query and leaves the figure standing.
        if (name == _figureOf)
            return;
        (_figureOf, _look) = (name, new());
        friendPart.Get<SceneObject>("Beside")!.SetActive(name.Length > 0);
        Instance.Get<AssemblerControl>()!.DestoryUIModel(friendPart.Get<UISceneBox>("Figure")!, AssemblerControl.LoadModelEnum.ThirdRole, destroyRoot: true);
        MessageHandler.OnLogicQueryPlayer(name);
    }

    /// <summary>Others ask, too: their answers show nobody here.</summary>
    void OnLook(Args? args)
    {
        if (args is [ValueList page, ..])
            _look.UpdataInfo(page, () =>
            {
                var (who, look) = (_look.mRoleInfo, _look.mRoleModel);
                // Replaced before the name is compared, so that the next answer fills a fresh
                // object even if this one is dropped.
                _look = new();
                if (who.PropName == _figureOf)
                    look.Show(friendPart.Get<UISceneBox>("Figure")!, who.PropSex, who.PropJob);
            });
    }
}
