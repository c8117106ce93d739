/** Shows a flag before the server has it, and takes it back when the server refuses. Rejects as `send` does. */
export async function setAtOnce(
  isOn: boolean,
  show: (isOn: boolean) => void,
  send: (isOn: boolean) => Promise<unknown>,
): Promise<void> {
  show(isOn)
  try {
    await send(isOn)
  } catch (error) {
    show(!isOn)
    throw error
  }
}
