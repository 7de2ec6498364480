namespace Vela.Client;

/// <summary>Tells of the function that opens next, and what has to happen first.</summary>
public sealed class FunctionPreviewPanel : PanelLogic
{
    UICommonBind uiBind = null!;

    public override void OnInit()
    {
        uiBind = uiComBind!;
        BindButton(uiBind.Get<Button>("BtnClose"), HideSelf);
        BindButton(uiBind.Get<Button>("Button"), OnClickUpgradeBtn);
    }

    public override void OnOpen(Args? showParams)
    {
        if (ObjectManager.mRole is not { nextFa: { Way: { } way } next } role)
        {
            HideSelf();
            return;
        }
        Describe(next, way);
        Follow(() =>
        {
            if (role.activityFuncRecordData.CheckFuncOpen(next.FuncType))
                HideSelf(); // it is here, and shown now
        }, role.activityFuncRecordData);
    }

    void Describe(ActivateFunctionTpl next, FuncRecTpl way)
    {
        BindIcon(uiBind.Get<UIImage>("ImgFunction"), way.SpriteName);
        uiBind.Get<UIText>("TxtRiderSystem")!.text = GetString(way.ID, StringType.FuncName);
        uiBind.Get<UIText>("TxtLevel")!.text = next.GetCondition();
        uiBind.Get<UIText>("TxtIntroduction")!.text = GetString(way.ID, StringType.FuncDes);
    }

    public void OnClickUpgradeBtn() => HideSelf();
}
